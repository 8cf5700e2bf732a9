import { PDF_HOVER_FILL, PDF_SELECTION_FILL } from '../../../core/constants';
import type { Box } from './line-hits';

interface Drawing {
  width: number;
  height: number;
  image: HTMLImageElement | null;
  /** Of a search hit. */
  outline: readonly [number, number][];
  chosen: readonly Box[];
}

/** A page with what is marked on it. Without its image it is a white sheet. */
export function drawPage(canvas: HTMLCanvasElement, { width, height, image, outline, chosen }: Drawing): void {
  Object.assign(canvas, { width, height });
  const pen = canvas.getContext('2d');
  if (!pen) return;
  pen.imageSmoothingQuality = 'high';
  pen.fillStyle = '#FFFFFF';
  if (image) pen.drawImage(image, 0, 0, width, height);
  else pen.fillRect(0, 0, width, height);
  if (outline.length) {
    pen.fillStyle = PDF_SELECTION_FILL;
    pen.beginPath();
    for (const [x, y] of outline) pen.lineTo(x, y);
    pen.closePath();
    pen.fill();
  }
  pen.fillStyle = PDF_HOVER_FILL;
  for (const { left, top, right, bottom } of chosen) pen.fillRect(left, top, right - left, bottom - top);
}

/** Gives its memory back: some browsers have little for all canvases together. */
export function releaseCanvas(canvas: HTMLCanvasElement | null): void {
  if (!canvas) return;
  Object.assign(canvas, { width: 1, height: 1 });
  canvas.getContext('2d')?.clearRect(0, 0, 1, 1);
}
