import type { MoleculeLayout } from './layout';
import type { OverlapScore } from './overlap-score';
import { neighboursOf } from './plan';
import { rotateAtoms } from './turns';

/** How much the atoms that lie on others do so, on average. */
function overlapOf({ vertexScores }: OverlapScore, atoms: number[], sensitivity: number): number {
  const scores = atoms.map((id) => vertexScores[id]).filter((score) => score > sensitivity);
  return scores.reduce((sum, score) => sum + score, 0) / (scores.length || 1);
}

/** A ring sends all that hangs on one of its atoms the same way. This spreads it evenly outside the ring. */
export function spreadRingSubstituents(layout: MoleculeLayout, overlaps: OverlapScore): void {
  const { graph, tree, rings, opts } = layout;
  const { vertices } = graph;
  for (const ring of rings)
    for (const id of ring.members) {
      const hanging = neighboursOf(layout, vertices[id]).filter(
        (other) => other.value.isDrawn && !layout.areVerticesInSameRing(id, other.id),
      );
      if (hanging.length < 2 || vertices[id].value.rings[0] !== ring.id) continue;
      const parts = hanging.map((other) => tree.getSubtree(other.id, id));
      const step = (Math.PI + ring.centralAngle) / (hanging.length + 1);
      const turn = (times: number) =>
        overlaps.update(parts.flat(), () => {
          for (const [index, part] of parts.entries())
            rotateAtoms(vertices, part, times * step * (index - (parts.length - 1) / 2), vertices[id].position);
        });
      const score = () => parts.reduce((sum, part) => sum + overlapOf(overlaps, part, opts.overlapSensitivity), 0);
      turn(-1);
      const reversed = score();
      turn(2);
      if (score() > reversed) turn(-2);
    }
}
