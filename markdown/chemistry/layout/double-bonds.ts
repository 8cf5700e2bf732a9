import { Motion } from '../geometry/motion';
import type { BondEdge } from '../molecule/bond';
import type { MoleculeGraph } from '../molecule/graph';
import type { GraphVertex } from '../molecule/vertex';
import type { MoleculeLayout } from './layout';
import type { AtomStep } from './steps';

/** A double bond of which the text tells on which side its neighbours lie. */
export interface MarkedBond {
  edge: BondEdge;
  /** One neighbour of the bond's source and one of its target. */
  neighbours: [number, number];
  /** Both lie on the same side. */
  isCis: boolean;
}

interface Neighbour {
  id: number;
  isAbove: boolean;
}

/** A neighbour that will be in the drawing. One mark is enough for both neighbours of an atom: the other lies opposite. */
function neighbourAt(graph: MoleculeGraph, atom: number, across: number): Neighbour | null {
  const { vertices } = graph;
  const others = vertices[atom].getNeighbours(across);
  for (const marked of others) {
    const edge = graph.getEdge(atom, marked);
    if (edge?.bondType !== '/' && edge?.bondType !== '\\') continue;
    const isAbove = (edge.bondType === '/') === (edge.sourceId === atom);
    if (vertices[marked].value.isDrawn) return { id: marked, isAbove };
    const other = others.find((id) => vertices[id].value.isDrawn);
    return other === undefined ? null : { id: other, isAbove: !isAbove };
  }
  return null;
}

/**
 * The double bonds whose sides the text tells, by their ids. Those within rings are left out: a ring is drawn as a polygon, where
 * they are cis. In a ring of eight atoms or more the text could say otherwise, and the drawing wouldn't show it.
 */
export function findMarkedBonds(graph: MoleculeGraph): Map<number, MarkedBond> {
  const marked = new Map<number, MarkedBond>();
  for (const edge of graph.edges) {
    const [source, target] = [graph.vertices[edge.sourceId].value, graph.vertices[edge.targetId].value];
    if (edge.bondType !== '=' || source.rings.some((id) => target.rings.includes(id))) continue;
    const first = neighbourAt(graph, edge.sourceId, edge.targetId);
    const second = neighbourAt(graph, edge.targetId, edge.sourceId);
    if (first && second) marked.set(edge.id, { edge, neighbours: [first.id, second.id], isCis: first.isAbove === second.isAbove });
  }
  return marked;
}

/** Whether a turn behind a double bond puts the next atom on the side that the text tells. */
export function isOnRightSide(
  { graph, markedBonds }: MoleculeLayout,
  { vertex, from }: AtomStep,
  next: GraphVertex,
  turn: number,
): boolean {
  const marked = from && markedBonds.get(graph.getEdge(from.id, vertex.id)?.id ?? -1);
  if (!marked) return true;
  const [there, here] = marked.edge.sourceId === from.id ? marked.neighbours : marked.neighbours.toReversed();
  const { position, positioned } = graph.vertices[there];
  if (!positioned) return true;
  const isSameSide = position.whichSide(from.position, vertex.position) < 0 === Math.sin(turn) > 0;
  return isSameSide === (marked.isCis === (next.id === here));
}

function isDrawnRight({ vertices }: MoleculeGraph, { edge, neighbours: [first, second], isCis }: MarkedBond): boolean {
  const [source, target] = [vertices[edge.sourceId].position, vertices[edge.targetId].position];
  return vertices[first].position.sameSideAs(source, target, vertices[second].position) === isCis;
}

/** Turns over the smaller side of each double bond whose sides have come out wrong: one may have been placed before its neighbours. */
export function mendSides({ graph, tree, markedBonds }: MoleculeLayout): void {
  const { vertices } = graph;
  for (const marked of markedBonds.values()) {
    if (isDrawnRight(graph, marked)) continue;
    const { sourceId, targetId } = marked.edge;
    const [here, there] = [tree.getSubtree(sourceId, targetId), tree.getSubtree(targetId, sourceId)];
    const motion = Motion.reflection(vertices[sourceId].position, vertices[targetId].position);
    for (const id of here.length < there.length ? here : there) vertices[id].move(motion);
  }
}
