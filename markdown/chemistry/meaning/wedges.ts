import type { MoleculeLayout } from '../layout/layout';
import type { BondEdge } from '../molecule/bond';
import type { GraphVertex } from '../molecule/vertex';

type Point = [x: number, y: number, z: number];

/** The places around a stereocentre in the order of its text. null is a hydrogen or a lone pair that isn't drawn. */
export function placesAround(center: GraphVertex, vertices: GraphVertex[]): (number | null)[] {
  const places = center.neighbours.map((id) => (vertices[id].value.isDrawn ? id : null));
  if (places.length === 3) places.splice(center.parentVertexId === null ? 0 : 1, 0, null);
  return places;
}

/**
 * How the places turn, seen from the first one, when the bond to `raised` comes out of the page and all others lie in it: above 0
 * clockwise, below 0 the other way, and near 0 nobody can tell. What isn't drawn stands opposite to the rest.
 */
function turnOf(center: GraphVertex, places: (number | null)[], raised: number, vertices: GraphVertex[]): number {
  const points = places.map((id): Point => {
    if (id === null) return [0, 0, 0];
    const { position } = vertices[id];
    const distance = position.distance(center.position);
    return [(position.x - center.position.x) / distance, (center.position.y - position.y) / distance, id === raised ? 1 : 0];
  });
  const hidden = places.indexOf(null);
  if (hidden >= 0) points[hidden] = [0, 1, 2].map((axis) => -points.reduce((sum, point) => sum + point[axis], 0)) as Point;
  const [a, b, c] = points.slice(1).map((point) => point.map((value, axis) => value - points[0][axis]) as Point);
  return a[0] * (b[1] * c[2] - b[2] * c[1]) - a[1] * (b[0] * c[2] - b[2] * c[0]) + a[2] * (b[0] * c[1] - b[1] * c[0]);
}

/** Wedges are read best towards the end of a chain, and would be misread between two stereocentres. */
function scoreOf({ value, id }: GraphVertex, center: GraphVertex, molecule: MoleculeLayout): number {
  return (
    (value.isStereoCenter ? 0 : 100000) +
    (molecule.areVerticesInSameRing(id, center.id) ? 0 : 10000) +
    (value.isHeteroAtom() ? 1000 : 0) +
    (1000 - value.subtreeDepth)
  );
}

interface Candidate {
  bond: BondEdge;
  turn: number;
  score: number;
}

/** A double bond has no wedge, and a bond has only one. */
function candidateTo(id: number, center: GraphVertex, places: (number | null)[], molecule: MoleculeLayout): Candidate | null {
  const { vertices } = molecule.graph;
  const neighbour = vertices[id];
  const bond = molecule.graph.getEdge(center.id, id);
  if (bond?.weight !== 1 || bond.isPartOfAromaticRing || bond.wedge || !neighbour.value.isDrawn) return null;
  const turn = turnOf(center, places, id, vertices);
  if (Math.abs(turn) < 0.1) return null;
  // Hydrogens are drawn at ring junctions only for the sake of their wedge.
  const isWanted = center.value.hasHydrogen && neighbour.value.element === 'H';
  return { bond, turn, score: isWanted ? Number.POSITIVE_INFINITY : scoreOf(neighbour, center, molecule) };
}

/** Shows by a wedge how the places around a stereocentre turn, on the bond where it is read best. */
export function drawWedge(
  center: GraphVertex,
  places: (number | null)[],
  isClockwise: boolean,
  priorities: number[],
  molecule: MoleculeLayout,
): void {
  const candidates = priorities.flatMap((id) => candidateTo(id, center, places, molecule) ?? []);
  const [best] = candidates.sort((a, b) => b.score - a.score);
  if (!best) return;
  best.bond.wedge = best.turn > 0 === isClockwise ? 'up' : 'down';
  best.bond.wedgeFrom = center.id;
}
