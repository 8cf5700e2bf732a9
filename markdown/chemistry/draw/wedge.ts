import type { BondLine } from '../geometry/bond-line';
import { PlaneVector } from '../geometry/vector';

const halfWidth = 1.5;

/** A wedge is narrow at its stereocentre. */
function wedgeEnds(line: BondLine): { narrow: PlaneVector; wide: PlaneVector } {
  const [left, right] = [line.getLeftVector(), line.getRightVector()];
  return line.getRightChiral() ? { narrow: right, wide: left } : { narrow: left, wide: right };
}

/** The outline of a solid wedge. */
export function wedgeCorners(line: BondLine, thickness: number): PlaneVector[] {
  const { narrow, wide } = wedgeEnds(line);
  const [u, w] = PlaneVector.units(line.getLeftVector(), line.getRightVector());
  const corner = (end: PlaneVector, normal: PlaneVector, distance: number) =>
    PlaneVector.add(end, PlaneVector.multiplyScalar(normal, distance));
  return [
    corner(narrow, u, thickness / 2),
    corner(wide, u, halfWidth + thickness / 2),
    corner(wide, w, halfWidth + thickness / 2),
    corner(narrow, w, thickness / 2),
  ];
}

/** The dashes of a hashed wedge, from its narrow end on. `at` is the part of the bond that lies before the dash. */
export function wedgeDashes(line: BondLine, thickness: number): { at: number; from: PlaneVector; to: PlaneVector }[] {
  const { narrow, wide } = wedgeEnds(line);
  const length = line.getLength();
  const direction = PlaneVector.subtract(wide, narrow).normalize();
  const [normal] = PlaneVector.units(line.getLeftVector(), line.getRightVector());
  const step = 1.25 / (length / (3 * thickness));
  const dashes = [];
  // Ends on one spot have no direction, and a step of 0 would never end.
  for (let at = 0; at < 1 && step > 0 && Number.isFinite(direction.x); at += step) {
    const half = PlaneVector.multiplyScalar(normal, halfWidth * at);
    const from = PlaneVector.add(narrow, PlaneVector.multiplyScalar(direction, at * length)).subtract(half);
    dashes.push({ at, from, to: PlaneVector.add(from, PlaneVector.multiplyScalar(half, 2)) });
  }
  return dashes;
}
