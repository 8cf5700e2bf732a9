import { centralAngle, polyCircumradius } from '../geometry/polygon';
import { PlaneVector } from '../geometry/vector';
import type { MoleculeGraph } from '../molecule/graph';
import type { MoleculeRing } from '../rings/ring';

/** How often each inner atom is put between its neighbours again. More would hardly move them. */
const rounds = 50;

/** The rim as a regular polygon around the origin, each inner atom between its neighbours. Where no bonds cross at first, few do in the end. */
function unfold({ vertices }: MoleculeGraph, { members, rim }: MoleculeRing, bondLength: number): PlaneVector[] {
  const radius = polyCircumradius(bondLength, rim.length);
  const places = new Map(
    members.map((id, index) => [id, new PlaneVector(index < rim.length ? radius : 0).rotate(index * centralAngle(rim.length))]),
  );
  const inner = members.slice(rim.length);
  for (let round = 0; round < rounds; round++)
    for (const id of inner) {
      const around = vertices[id].neighbours.flatMap((next) => places.get(next) ?? []);
      places.set(id, around.reduce((sum, place) => sum.add(place), new PlaneVector()).divide(around.length));
    }
  // Inner atoms with the same neighbours stand on one point, from which no spring could move them.
  for (const [index, id] of inner.entries()) places.get(id)?.add(new PlaneVector(bondLength / 10).rotate(index));
  return [...places.values()];
}

/** Where the springs begin: around the center, turned so that atoms that have a place already come near it. */
export function springStarts(graph: MoleculeGraph, ring: MoleculeRing, center: PlaneVector, bondLength: number): PlaneVector[] {
  const starts = unfold(graph, ring, bondLength);
  const places = ring.members.map((id) => graph.vertices[id]);
  const placed = [...starts.keys()].filter((index) => places[index].positioned);
  if (placed.length === 0) return starts.map((start) => start.add(center));

  const [a, b = a] = placed;
  const [fromA, fromB, toA, toB] = [starts[a].clone(), starts[b].clone(), places[a].position, places[b].position];
  const isMirrored = new PlaneVector().whichSide(fromA, fromB) * center.whichSide(toA, toB) < 0;
  if (isMirrored) for (const start of [...starts, fromA, fromB]) start.y = -start.y;
  const way = PlaneVector.subtract(a === b ? new PlaneVector() : fromB, fromA).angle();
  const turn = PlaneVector.subtract(a === b ? center : toB, toA).angle() - way;
  return starts.map((start, index) => (places[index].positioned ? places[index].position : start.subtract(fromA).rotate(turn).add(toA)));
}
