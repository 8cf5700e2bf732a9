import type { PlaneVector } from '../geometry/vector';
import type { MoleculeGraph } from '../molecule/graph';
import type { SpanningTree } from '../molecule/spanning-tree';
import type { GraphVertex } from '../molecule/vertex';
import type { DrawerOptions } from '../options';
import type { MoleculeRing } from '../rings/ring';
import type { MarkedBond } from './double-bonds';

/** What is known of a molecule before any of its atoms has a place. */
export interface Plan {
  opts: DrawerOptions;
  graph: MoleculeGraph;
  tree: SpanningTree;
  /** The rings of each atom as they are placed: a bridged system counts as one. */
  ringsOf: MoleculeRing[][];
  /** By the ids of their edges. */
  markedBonds: Map<number, MarkedBond>;
}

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

/** The atoms bonded to one, and those of other molecules that the text puts beside it. */
export function neighboursOf({ graph, tree }: Pick<Plan, 'graph' | 'tree'>, { id, neighbours }: GraphVertex): GraphVertex[] {
  const loose = tree.neighbours[id].filter((other) => !neighbours.includes(other));
  return [...neighbours, ...loose].map((other) => graph.vertices[other]);
}
