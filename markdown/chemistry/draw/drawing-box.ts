import type { GraphVertex } from '../molecule/vertex';

export interface Box {
  left: number;
  top: number;
  width: number;
  height: number;
}

/** Room around the atoms for their labels, in paddings. Most are written to the left or to the right. */
const margin = { x: 4, y: 2 };

/** The space that a drawing takes, in units of the layout. */
export function drawingBox(atoms: GraphVertex[], padding: number): Box {
  let [minX, minY, maxX, maxY] = [Infinity, Infinity, -Infinity, -Infinity];
  for (const { value, position } of atoms) {
    if (!value.isDrawn) continue;
    minX = Math.min(minX, position.x);
    minY = Math.min(minY, position.y);
    maxX = Math.max(maxX, position.x);
    maxY = Math.max(maxY, position.y);
  }
  const [left, top] = [minX - margin.x * padding, minY - margin.y * padding];
  return { left, top, width: maxX + margin.x * padding - left, height: maxY + margin.y * padding - top };
}
