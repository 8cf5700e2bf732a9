import { Motion } from '../geometry/motion';
import type { MoleculeLayout } from './layout';
import type { OverlapScore } from './overlap-score';
import { makeIfBetter } from './trial';

/** Lets the two substituents of a ring atom change places where they overlap less that way. */
export function swapSubstituents(layout: MoleculeLayout, overlaps: OverlapScore): void {
  const { vertices } = layout.graph;
  for (const id of new Set(layout.rings.flatMap(({ members }) => members))) {
    const { position } = vertices[id];
    const hanging = layout.neighboursOf(vertices[id]).filter((other) => other.value.isDrawn && !layout.areVerticesInSameRing(id, other.id));
    if (hanging.length !== 2 || overlaps.isHopeless) continue;
    const angle = hanging[1].getAngle(position) - hanging[0].getAngle(position);
    const moves = hanging.map(({ id: atom }, index) => ({ atom, from: id, motion: Motion.rotation(index ? -angle : angle, position) }));
    makeIfBetter(layout, overlaps, moves);
  }
}
