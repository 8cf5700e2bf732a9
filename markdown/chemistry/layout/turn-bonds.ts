import { Motion } from '../geometry/motion';
import { toRad } from '../geometry/polygon';
import type { BondEdge } from '../molecule/bond';
import type { GraphVertex } from '../molecule/vertex';
import { isStraight } from './bend-chains';
import type { MoleculeLayout } from './layout';
import type { OverlapScore } from './overlap-score';
import { type Move, makeIfBetter } from './trial';

function isEdgeRotatable(layout: MoleculeLayout, { bondType, sourceId, targetId }: BondEdge): boolean {
  const { vertices } = layout.graph;
  return (
    bondType === '-' &&
    !vertices[sourceId].isTerminal() &&
    !vertices[targetId].isTerminal() &&
    !layout.areVerticesInSameRing(sourceId, targetId)
  );
}

/** How many bonds from either atom on are tried. Those farther away move half of a large molecule, against much else. */
const reach = 30;

type Pair = [GraphVertex, GraphVertex];

/** Bonded atoms stand a whole bond apart, give or take what was lost in rounding. */
const isOverlapping = ([a, b]: Pair, bondLength: number) => a.position.distance(b.position) < 0.99 * bondLength;

/** Atoms that lie on others, each with the nearest, by the bonds on the way between them: only those lead them apart. */
function findTangled({ graph, tree, opts }: MoleculeLayout, overlaps: OverlapScore): Map<BondEdge | null, Pair[]> {
  const tangled = new Map<BondEdge | null, Pair[]>();
  for (const vertex of graph.vertices) {
    const closest = overlaps.vertexScores[vertex.id] > opts.overlapSensitivity && overlaps.closestTo(vertex);
    if (!closest || !isOverlapping([vertex, closest], opts.bondLength)) continue;
    const path = tree.getPath(vertex.id, closest.id);
    for (let index = 1; index < path.length; index++) {
      if (index > reach && index < path.length - reach) continue;
      const edge = graph.getEdge(path[index - 1], path[index]);
      const pairs = tangled.get(edge);
      if (pairs) pairs.push([vertex, closest]);
      else tangled.set(edge, [[vertex, closest]]);
    }
  }
  return tangled;
}

/** What may be turned at a bond's end to lead elsewhere: one branch, or two that change places. */
function branchesToTurn(layout: MoleculeLayout, pivot: GraphVertex, far: GraphVertex): GraphVertex[] {
  const branches = layout.neighboursOf(pivot).filter((vertex) => vertex !== far);
  if (branches.length === 1) return isStraight(layout, pivot) ? [] : branches;
  const isInRing = ({ value }: GraphVertex) => value.rings.length > 0;
  const areInChains = !branches.some(isInRing) && !(isInRing(pivot) && isInRing(far));
  return branches.length === 2 && areInChains ? branches : [];
}

/** Bends the branch to the other side of the bond. */
function turnBranch({ graph, markedBonds }: MoleculeLayout, branch: GraphVertex, pivot: GraphVertex, far: GraphVertex): Move {
  const angle = branch.position.getRotateAwayFromAngle(far.position, pivot.position, toRad(120));
  // A turn would lead what lies behind a double bond to its other side. Turned over it stays where the text has it.
  const motion = markedBonds.has(graph.getEdge(pivot.id, branch.id)?.id ?? -1)
    ? Motion.reflection(far.position, pivot.position)
    : Motion.rotation(angle, pivot.position);
  return { atom: branch.id, from: pivot.id, motion };
}

/** Turns what lies behind a bond away from what it overlaps on the other side, wherever that helps. */
export function turnBonds(layout: MoleculeLayout, overlaps: OverlapScore): void {
  const { graph, tree, opts } = layout;
  const tangled = findTangled(layout, overlaps);
  for (const edge of graph.edges) {
    // An earlier turn may have helped already.
    const isTangled = tangled.get(edge)?.some((pair) => isOverlapping(pair, opts.bondLength));
    if (!isTangled || !isEdgeRotatable(layout, edge) || overlaps.isHopeless) continue;
    const ends = [graph.vertices[edge.sourceId], graph.vertices[edge.targetId]];
    const isSourceDeeper = tree.getTreeDepth(edge.sourceId, edge.targetId) > tree.getTreeDepth(edge.targetId, edge.sourceId);
    const [pivot, far] = isSourceDeeper ? ends.reverse() : ends;
    const branches = branchesToTurn(layout, pivot, far);
    const moves = branches.map((branch) => turnBranch(layout, branch, pivot, far));
    makeIfBetter(layout, overlaps, moves);
  }
}
