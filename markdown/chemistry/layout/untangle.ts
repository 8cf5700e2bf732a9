import { toRad } from '../geometry/polygon';
import type { BondEdge } from '../molecule/bond';
import type { GraphVertex } from '../molecule/vertex';
import { isStraight } from './bend-chains';
import { keepSides } from './double-bonds';
import type { MoleculeLayout } from './layout';
import { OverlapScore } from './overlap-score';
import { neighboursOf } from './plan';
import { spreadRingSubstituents } from './ring-substituents';
import { separate } from './separate';
import { rotateAtoms } from './turns';

function isEdgeRotatable(layout: MoleculeLayout, { bondType, sourceId, targetId }: BondEdge): boolean {
  const { vertices } = layout.graph;
  return (
    bondType === '-' &&
    !vertices[sourceId].isTerminal() &&
    !vertices[targetId].isTerminal() &&
    !layout.areVerticesInSameRing(sourceId, targetId)
  );
}

/** What may be turned at a bond's end to lead elsewhere: one branch, or two that change places. */
function branchesToTurn(layout: MoleculeLayout, pivot: GraphVertex, far: GraphVertex): GraphVertex[] {
  const branches = neighboursOf(layout, pivot).filter((vertex) => vertex !== far);
  if (branches.length === 1) return isStraight(layout, pivot) ? [] : branches;
  const isInRing = ({ value }: GraphVertex) => value.rings.length > 0;
  const areInChains = !branches.some(isInRing) && !(isInRing(pivot) && isInRing(far));
  return branches.length === 2 && areInChains ? branches : [];
}

/** Bends the chain to the other side behind bonds beyond which atoms lie on others, wherever that makes it no worse. */
function turnBonds(layout: MoleculeLayout, overlaps: OverlapScore): void {
  const { graph, tree, opts } = layout;
  const { vertices } = graph;
  for (const edge of graph.edges) {
    if (!isEdgeRotatable(layout, edge)) continue;
    const isSourceDeeper = tree.getTreeDepth(edge.sourceId, edge.targetId) > tree.getTreeDepth(edge.targetId, edge.sourceId);
    const [pivotId, farId] = isSourceDeeper ? [edge.targetId, edge.sourceId] : [edge.sourceId, edge.targetId];
    const [pivot, far] = [vertices[pivotId], vertices[farId]];
    if (!tree.getSubtree(pivotId, farId).some((id) => overlaps.vertexScores[id] > opts.overlapSensitivity)) continue;

    const branches = branchesToTurn(layout, pivot, far);
    const parts = branches.map(({ id }) => tree.getSubtree(id, pivotId));
    const turns = branches.map(({ position }) => position.getRotateAwayFromAngle(far.position, pivot.position, toRad(120)));
    const before = parts.flat().map((id) => vertices[id].position.clone());
    const total = overlaps.total;
    overlaps.update(parts.flat(), () => {
      for (const [index, part] of parts.entries()) rotateAtoms(vertices, part, turns[index], pivot.position);
      for (const branch of branches) keepSides(layout, pivot, branch);
    });
    if (overlaps.isAbove(total))
      overlaps.update(parts.flat(), () => {
        for (const [index, id] of parts.flat().entries()) vertices[id].setPositionFromVector(before[index]);
      });
  }
}

/** Turns single end atoms a little away from what they lie on. */
function turnEndAtoms({ graph, opts }: MoleculeLayout, overlaps: OverlapScore): void {
  const { vertices } = graph;
  const anchor = ({ neighbours, previousPosition }: GraphVertex) => vertices[neighbours[0]]?.position ?? previousPosition;
  const tangled = vertices.filter((vertex) => vertex.isTerminal() && overlaps.vertexScores[vertex.id] > opts.overlapSensitivity);
  for (const vertex of tangled.sort((a, b) => overlaps.vertexScores[b.id] - overlaps.vertexScores[a.id])) {
    const closest = overlaps.closestTo(vertex);
    if (!closest) continue;
    const away = closest.isTerminal() ? anchor(closest) : closest.position;
    overlaps.update([vertex.id], () => vertex.position.rotateAwayFrom(away, anchor(vertex), toRad(20)));
  }
}

/** Turns parts of the molecule away from each other and returns the score of what overlaps still. */
export function untangle(layout: MoleculeLayout): number {
  const overlaps = new OverlapScore(layout.graph.vertices, layout.opts.bondLength);
  spreadRingSubstituents(layout, overlaps);
  for (let sweep = 0; sweep < layout.opts.overlapResolutionIterations; sweep++) turnBonds(layout, overlaps);
  turnEndAtoms(layout, overlaps);
  separate(layout, overlaps);
  return overlaps.total;
}
