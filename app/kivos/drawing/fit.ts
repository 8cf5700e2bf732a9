import type { StrokesPayload } from '../../core/http/kivos-api';
import { type Stroke, strokeOf } from './strokes';

const MARGIN = 10;
const PREFIX = '[CanvasProvider.applySourceStrokeData]';

function strokesIn({ x, y }: StrokesPayload): Stroke[] {
  if (x?.length !== y?.length) {
    console.warn(PREFIX, 'Invalid strokes data');
    return [];
  }
  return (x ?? []).flatMap((xs, index) => {
    const ys = y[index];
    if (xs.length === ys.length) return strokeOf(xs.map((value, i) => ({ x: value, y: ys[i] })));
    console.warn(PREFIX, 'Invalid stroke data');
    return [];
  });
}

/** Where a length from `min` to `max` begins: where it was, or in the middle when it would reach too far. */
const offset = (min: number, max: number, scale: number, room: number) =>
  scale * max <= room ? 0 : room / 2 - Math.min(scale * (max - min), room) / 2 - scale * min + MARGIN;

/** The strokes of another drawing, which may come from a larger window: they are made smaller, but never larger. */
export function fitStrokes(payload: StrokesPayload, { width, height }: { width: number; height: number }): Stroke[] {
  const strokes = strokesIn(payload);
  const { minX, minY, maxX, maxY } = strokeOf(strokes.flatMap(({ points }) => points));
  const roomX = width - 2 * MARGIN;
  const roomY = height - 2 * MARGIN;
  const scale = Math.min(1, roomX / (maxX - minX), roomY / (maxY - minY));
  const dx = offset(minX, maxX, scale, roomX);
  const dy = offset(minY, maxY, scale, roomY);
  return strokes.map(({ points }) =>
    strokeOf(points.map(({ x, y }) => ({ x: Math.round(x * scale + dx), y: Math.round(y * scale + dy) }))),
  );
}
