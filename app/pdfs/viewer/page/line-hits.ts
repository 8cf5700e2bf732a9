import type { Region } from '../../../core/constants';

// All places are in the pixels of the page's drawing.

export interface Point {
  x: number;
  y: number;
}
export interface Box {
  left: number;
  top: number;
  right: number;
  bottom: number;
}
export const boxOf = ({ top_left_x: left, top_left_y: top, width, height }: Region, scale = 1): Box => ({
  left: left * scale,
  top: top * scale,
  right: (left + width) * scale,
  bottom: (top + height) * scale,
});
export const boxBetween = (a: Point, b: Point): Box => ({
  left: Math.min(a.x, b.x),
  top: Math.min(a.y, b.y),
  right: Math.max(a.x, b.x),
  bottom: Math.max(a.y, b.y),
});

/** The line in which a point lies deepest; -1 for none. Its band reaches over the button at its left, and a little to the right. */
export function lineAt(boxes: readonly Box[], { x, y }: Point, reach: { left: number; right: number }): number {
  let found = -1;
  let deepest = 0;
  boxes.forEach((box, index) => {
    if (x < box.left - reach.left || x > box.right + reach.right) return;
    const depth = Math.min(y - box.top, box.bottom - y);
    if (depth > deepest || (depth === 0 && found < 0)) [found, deepest] = [index, depth];
  });
  return found;
}

export const linesIn = (boxes: readonly Box[], area: Box): number[] =>
  boxes.flatMap((box, index) =>
    box.left < area.right && box.right > area.left && box.top < area.bottom && box.bottom > area.top ? index : [],
  );
