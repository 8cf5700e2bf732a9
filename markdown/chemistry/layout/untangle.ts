import { Motion } from '../geometry/motion';
import { toRad } from '../geometry/polygon';
import type { GraphVertex } from '../molecule/vertex';
import type { MoleculeLayout } from './layout';
import { OverlapScore } from './overlap-score';
import { separate } from './separate';
import { swapSubstituents } from './swap-substituents';
import { turnBonds } from './turn-bonds';

/** Turns single end atoms a little away from what they lie on. */
function turnEndAtoms({ graph, opts }: MoleculeLayout, overlaps: OverlapScore): void {
  const { vertices } = graph;
  const { vertexScores } = overlaps;
  const anchor = ({ neighbours, previousPosition }: GraphVertex) => vertices[neighbours[0]]?.position ?? previousPosition;
  const tangled = vertices.filter((vertex) => vertex.isTerminal() && vertexScores[vertex.id] > opts.overlapSensitivity);
  for (const vertex of tangled.sort((a, b) => vertexScores[b.id] - vertexScores[a.id])) {
    const closest = overlaps.closestTo(vertex);
    if (!closest) continue;
    const away = closest.isTerminal() ? anchor(closest) : closest.position;
    const angle = vertex.position.getRotateAwayFromAngle(away, anchor(vertex), toRad(20));
    overlaps.move([vertex.id], Motion.rotation(angle, anchor(vertex)));
  }
}

/** Turns parts of the molecule away from each other and returns the score of what overlaps still. No turn changes the sides of a double bond. */
export function untangle(layout: MoleculeLayout): number {
  const overlaps = new OverlapScore(layout.graph.vertices, layout.opts.bondLength);
  swapSubstituents(layout, overlaps);
  for (let sweep = 0; sweep < layout.opts.overlapResolutionIterations; sweep++) turnBonds(layout, overlaps);
  turnEndAtoms(layout, overlaps);
  separate(layout, overlaps);
  return overlaps.total;
}
