import type { PlaneVector } from '../geometry/vector';
import type { GraphVertex } from '../molecule/vertex';

/** Turns atoms about a point. */
export function rotateAtoms(vertices: GraphVertex[], ids: number[], angle: number, { x, y }: PlaneVector): void {
  const [cos, sin] = [Math.cos(angle), Math.sin(angle)];
  for (const id of ids) {
    const { position } = vertices[id];
    const [dx, dy] = [position.x - x, position.y - y];
    vertices[id].setPosition(x + dx * cos - dy * sin, y + dx * sin + dy * cos);
  }
}

/** Turns atoms over, to the other side of the line through two points. */
export function reflectAtoms(vertices: GraphVertex[], ids: number[], a: PlaneVector, b: PlaneVector): void {
  const [x, y] = [a.x, a.y];
  const [alongX, alongY] = [b.x - x, b.y - y];
  const lengthSq = alongX ** 2 + alongY ** 2;
  for (const id of ids) {
    const { position } = vertices[id];
    const part = ((position.x - x) * alongX + (position.y - y) * alongY) / lengthSq;
    vertices[id].setPosition(2 * (x + part * alongX) - position.x, 2 * (y + part * alongY) - position.y);
  }
}
