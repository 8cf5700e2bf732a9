import { PlaneVector } from '../geometry/vector';
import type { GraphVertex } from '../molecule/vertex';
import type { MoleculeRing } from '../rings/ring';
import { followChain } from './bend-chains';
import type { MoleculeLayout } from './layout';
import { createRing, partnerInRings, ringAhead } from './place-rings';
import { type AtomStep, neighboursOf, type Plan, type RingStep } from './plan';

const isInSameRing = (ringsOf: MoleculeRing[][], a: number, b: number) => ringsOf[a].some((ring) => ringsOf[b].includes(ring));

/** Away from a ring, between the bonds that an atom has in it. */
function outwards(plan: Plan, from: GraphVertex): number {
  const { graph, ringsOf } = plan;
  const partner = partnerInRings(plan, from);
  if (partner) return from.getAngle(partner.position);
  const inRing = from.neighbours
    .map((id) => graph.vertices[id])
    .filter(({ id, positioned }) => positioned && isInSameRing(ringsOf, from.id, id));
  const inwards = inRing.map(({ position }) => PlaneVector.subtract(position, from.position));
  return inwards
    .reduce((sum, way) => sum.add(way), new PlaneVector())
    .invert()
    .angle();
}

/** Spreads what hangs on one atom of a ring evenly outside it. */
function directionFromRing(plan: Plan, from: GraphVertex, vertex: GraphVertex): number {
  const hanging = neighboursOf(plan, from).filter(({ id, value }) => value.isDrawn && !isInSameRing(plan.ringsOf, from.id, id));
  const step = (Math.PI + plan.ringsOf[from.id][0].centralAngle) / (hanging.length + 1);
  return outwards(plan, from) + step * (hanging.indexOf(vertex) - (hanging.length - 1) / 2);
}

function placeAtom(plan: Plan, { vertex, from, direction }: AtomStep): void {
  const { bondLength } = plan.opts;
  if (!from) {
    // As if a chain came from the upper left.
    vertex.setPosition(bondLength, 0);
    vertex.previousPosition = new PlaneVector(bondLength).rotate(-Math.PI / 3);
    vertex.angle = -Math.PI / 3;
    vertex.positioned = !plan.ringsOf[vertex.id].some(({ isBridged }) => isBridged);
    return;
  }
  const angle = plan.ringsOf[from.id].length > 0 ? directionFromRing(plan, from, vertex) : direction;
  vertex.setPositionFromVector(new PlaneVector(bondLength).rotate(angle).add(from.position));
  vertex.previousPosition = from.position;
  vertex.positioned = true;
}

function createNextBond(plan: Plan, step: AtomStep): (RingStep | AtomStep)[] {
  const { vertex } = step;
  if (vertex.positioned || !vertex.value.isDrawn) return [];
  placeAtom(plan, step);
  return plan.ringsOf[vertex.id].length > 0 ? [ringAhead(plan, vertex)] : followChain(plan, step);
}

/** Gives each atom its first place, on one walk through the molecule. */
export function position({ opts, graph, tree, placedRings, markedBonds }: MoleculeLayout): void {
  const { vertices } = graph;
  const ringsOf: MoleculeRing[][] = vertices.map(() => []);
  for (const ring of placedRings) for (const id of ring.members) ringsOf[id].push(ring);
  const plan = { opts, graph, tree, ringsOf, markedBonds };

  const first = placedRings.findLast(({ isBridged }) => isBridged) ?? placedRings.at(0);
  const steps: (RingStep | AtomStep)[] = [{ vertex: vertices[first?.members[0] ?? 0], from: null, direction: 0, isMirrored: false }];
  // A list of our own, since a chain can be longer than recursion is deep.
  for (let step = steps.pop(); step; step = steps.pop())
    steps.push(...('ring' in step ? createRing(plan, step) : createNextBond(plan, step)).reverse());
}
