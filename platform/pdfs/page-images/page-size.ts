const DOTS_PER_INCH = 200;
const MOST_PIXELS = 16_000_000;

/** How many pixels of its image a point of the page takes. Huge pages get fewer. `width` and `height` are in points. */
export const pixelsPerPoint = (width: number, height: number): number =>
  Math.min(DOTS_PER_INCH / 72, Math.sqrt(MOST_PIXELS / (width * height)));
