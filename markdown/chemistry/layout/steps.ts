import type { PlaneVector } from '../geometry/vector';
import type { GraphVertex } from '../molecule/vertex';
import type { MoleculeRing } from '../rings/ring';

/** An atom to place next, seen from one that has its place. */
export interface AtomStep {
  vertex: GraphVertex;
  from: GraphVertex | null;
  /** Counts only when `from` lies in no ring: rings send their neighbours outwards. */
  direction: number;
  /** The next bond bends to the same side as this one. */
  isMirrored: boolean;
}

/** A ring to place next. It may begin with a bond that has its place: from `start`, away from `previous`. */
export interface RingStep {
  ring: MoleculeRing;
  center: PlaneVector;
  start: GraphVertex;
  previous: GraphVertex | null;
}
