import { BondLine } from '../geometry/bond-line';
import { PlaneVector } from '../geometry/vector';
import type { MoleculeLayout } from '../layout/layout';
import type { BondEdge } from '../molecule/bond';
import type { GraphVertex } from '../molecule/vertex';
import { getEdgeNormals, getLargestOrAromaticCommonRing } from './bond-side';
import type { DrawingSurface } from './surface';

/** A bond with what its lines are measured by. */
export interface PlacedBond {
  edge: BondEdge;
  a: GraphVertex;
  b: GraphVertex;
  normals: [PlaneVector, PlaneVector];
}

export function placeBond(molecule: MoleculeLayout, edge: BondEdge): PlacedBond {
  const { vertices } = molecule.graph;
  return { edge, a: vertices[edge.sourceId], b: vertices[edge.targetId], normals: getEdgeNormals(molecule, edge) };
}

/** All bonds, nearest to the first atom first: later ones are drawn over earlier ones. */
export function bondsInReach({ graph }: MoleculeLayout): BondEdge[] {
  const met = new Set<number>();
  graph.traverseBF(0, ({ id }) => {
    for (const edge of graph.getEdges(id)) met.add(edge);
  });
  return [...met].map((id) => graph.edges[id]);
}

/** The line from atom to atom, or one beside it. */
export function bondLine({ a, b }: PlacedBond, normal?: PlaneVector, distance = 0): BondLine {
  const shift = normal ? PlaneVector.multiplyScalar(normal, distance) : new PlaneVector();
  return new BondLine(PlaneVector.add(a.position, shift), PlaneVector.add(b.position, shift), a.value.element, b.value.element);
}

/** The second line of a double bond that lies on one side. */
export function innerLine(bond: PlacedBond, normal: PlaneVector, { opts }: MoleculeLayout): BondLine {
  const { bondLength, shortBondLength, bondSpacing } = opts;
  return bondLine(bond, normal, bondSpacing).shorten(bondLength - shortBondLength * bondLength);
}

/** The side of a ring bond on which the ring lies. */
export function ringSide(molecule: MoleculeLayout, { a, b, normals }: PlacedBond): PlaneVector | null {
  const ring = getLargestOrAromaticCommonRing(molecule, a, b);
  if (!ring) return null;
  const point = PlaneVector.add(a.position, PlaneVector.multiplyScalar(normals[0], molecule.opts.bondSpacing));
  return ring.center.sameSideAs(a.position, b.position, point) ? normals[0] : normals[1];
}

/** Whether the two lines of a double bond lie on both sides of its axis. */
export function isCentered({ edge, a, b }: PlacedBond): boolean {
  const [besideB, besideA] = [a.neighbourCount - 1, b.neighbourCount - 1];
  return edge.center || (a.isTerminal() && b.isTerminal()) || (!besideB && besideA > 1) || (!besideA && besideB > 1);
}

export function drawCentered(surface: DrawingSurface, bond: PlacedBond, { opts }: MoleculeLayout): void {
  for (const normal of bond.normals) surface.drawLine(bondLine(bond, normal, opts.halfBondSpacing));
}

export function drawSingleBond(surface: DrawingSurface, bond: PlacedBond): void {
  const { edge, a, b } = bond;
  const line = bondLine(bond);
  if (!edge.wedge) {
    surface.drawLine(line);
    return;
  }
  line.chiralFrom = edge.wedgeFrom === a.id;
  line.chiralTo = edge.wedgeFrom === b.id;
  if (edge.wedge === 'up') surface.drawWedge(line);
  else surface.drawDashedWedge(line);
}
