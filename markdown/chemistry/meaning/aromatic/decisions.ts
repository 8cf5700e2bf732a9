import type { MoleculeLayout } from '../../layout/layout';
import type { BondEdge } from '../../molecule/bond';
import type { MoleculeRing } from '../../rings/ring';
import {
  checkVertex_N,
  edgeHaveDoubleBound,
  edgeNeighboursAreAtomSlat,
  edgeNeighboursHaveDoubleBound,
  endsOf,
  getVertexElementFromRing,
  hasBracketHydrogens,
  hasOuterMultipleBond,
  isElement,
  isNitrogenOfThree,
  isPositive,
  isVertexNeighboursHasDoubleBond,
  ringHasAtoms_N,
  ringStartedCheck,
} from './queries';

/** Whether a ring beside one other begins with a bond without a line, so that the shared bond comes out as in the other. */
function ringStartedCheckForEdge(molecule: MoleculeLayout, ring: MoleculeRing, edge: BondEdge): boolean {
  if (ring.isStartedCheck || ring.members.length !== 6 || ring.neighbours.length !== 1 || !ring.edgesR.length) return false;
  const shared = molecule.graph.edges[ring.edgesR[0]];
  const otherId = shared.rings.find((id) => id !== ring.id);
  const other = otherId === undefined ? undefined : molecule.getRing(otherId);
  if (!other) return false;
  const size = other.members.length;
  const source = molecule.graph.vertices[edge.sourceId];
  const hasOuterDoubleBond = () => isVertexNeighboursHasDoubleBond(molecule, source, ring);
  switch (ring.edges.indexOf(shared.id)) {
    case 0:
      return !other.edges.length;
    case 1:
      return shared.isAtomSlat && size !== 5 && !hasOuterDoubleBond();
    case 2:
      return shared.isAtomSlat && size !== 6 && hasOuterDoubleBond();
    case 3:
      return (size === 5 && (shared.isBottomSlat || shared.isAtomVertex)) || edgeHaveDoubleBound(molecule, shared);
    case 4:
      return shared.isAtomSlat && size === 5 && other.hasHydrogen && !other.elements.some((element) => ['S', 'Se', 'O'].includes(element));
    default:
      return false;
  }
}

/** A ring with several nitrogens, one of them with three neighbours, begins without a line towards a nitrogen. */
function startsAtNitrogen(molecule: MoleculeLayout, ring: MoleculeRing, edge: BondEdge): boolean {
  const target = molecule.graph.vertices[edge.targetId];
  return (
    !edge.isAtomSlat &&
    ring.members.length === 6 &&
    ringHasAtoms_N(molecule, ring) &&
    edge.sourceId === Math.min(...ring.members) &&
    isElement(target, 'N') &&
    ring.elements.filter((element) => element === 'N').length > 2
  );
}

/** Whether a bond waits until those around it have been decided. */
function isDeferred(molecule: MoleculeLayout, edge: BondEdge, ring: MoleculeRing | undefined): boolean {
  const ends = endsOf(molecule, edge);
  const size = ring?.members.length ?? 0;
  const start = ring ? getVertexElementFromRing(molecule, ring) : '';
  const liesBetweenJunctions = size >= 5 && (start !== '' || size === 6) && ends.every(({ value }) => value.rings.length > 1);
  const isFarFromStart = edge.isBottomSlat && (!edge.isBeforeHaveLine || edge.rings.length > 1);
  if (!isFarFromStart && !edgeNeighboursAreAtomSlat(molecule, edge) && !liesBetweenJunctions) return false;

  if (size > 5 && ends.every((atom) => isElement(atom, 'N'))) return false;
  const neighbour = ring?.neighbours.length === 1 ? molecule.getRing(ring.neighbours[0]) : undefined;
  const isBesidePyrrole = neighbour?.members.length === 5 && getVertexElementFromRing(molecule, neighbour) === 'N';
  return !(edge.isBottomSlat && isBesidePyrrole && size === 6 && start === 'N');
}

/** Says ahead which bonds of a ring will have a line, so that they alternate. */
function layHints({ graph }: MoleculeLayout, ring: MoleculeRing, decided: BondEdge): void {
  let hadLine = false;
  for (const id of ring.edges) {
    const edge = graph.edges[id];
    if (edge === decided) hadLine = true;
    else {
      if (hadLine) edge.isBeforeNotHaveLine = true;
      else edge.isBeforeHaveLine = true;
      hadLine = !hadLine;
    }
  }
}

function checkEdge(molecule: MoleculeLayout, edge: BondEdge, ring: MoleculeRing | undefined): void {
  const ends = endsOf(molecule, edge);
  const hasLineBeside = edgeNeighboursHaveDoubleBound(molecule, ends);
  edge.isChecked = true;
  if (checkVertex_N(ends[0]) && !hasLineBeside) {
    edge.isHaveLine = true;
    return;
  }
  const hasNoRoom = ends.some(
    (atom) =>
      isElement(atom, 'O', 'S', 'Se', 'As') ||
      (isNitrogenOfThree(atom) && !isPositive(atom) && !checkVertex_N(atom)) ||
      hasOuterMultipleBond(atom) ||
      (atom.hasDoubleBondWithO && !checkVertex_N(atom)) ||
      hasBracketHydrogens(atom),
  );
  if (hasNoRoom || hasLineBeside) {
    edge.isNotHaveLine = true;
    return;
  }
  if (!edge.isBeforeNotHaveLine) edge.isHaveLine = true;
  if (ring && !ring.isStartedCheck && ring.members.length === 6 && !ring.hasDoubleBondWithO && !ring.hasOuterDoubleBond)
    layHints(molecule, ring, edge);
}

/** Decides a bond that waited: it gets a second line unless a bond beside it has one, or one of its atoms has no room (`isFull`). */
function settle(molecule: MoleculeLayout, edge: BondEdge, isFull: (atom: BondEdge) => boolean): void {
  if (edgeNeighboursHaveDoubleBound(molecule, endsOf(molecule, edge)) || isFull(edge)) edge.isNotHaveLine = true;
  else {
    edge.isHaveLine = true;
    edge.isChecked = true;
  }
}

/** Decides for each aromatic bond whether it has a second line, in the order of the text. */
export function checkAllEdgesRings(molecule: MoleculeLayout): void {
  const shared: BondEdge[] = [];
  const deferred: BondEdge[] = [];
  for (const edge of molecule.graph.edges) {
    if (edge.rings.length > 1) shared.push(edge);
    if (edgeHaveDoubleBound(molecule, edge)) {
      edge.isHaveLine = true;
      edge.isChecked = true;
      continue;
    }
    const ring = edge.rings.length === 1 ? molecule.getRing(edge.rings[0]) : undefined;
    const isFirst = ring && !ringStartedCheck(molecule, ring);
    if (isFirst && (ringStartedCheckForEdge(molecule, ring, edge) || startsAtNitrogen(molecule, ring, edge))) edge.isChecked = true;
    else if (isDeferred(molecule, edge, ring)) deferred.push(edge);
    else if (edge.isPartOfRing && !edge.isAtomVertex && !edge.isChecked) checkEdge(molecule, edge, ring);
    else continue;
    if (ring) ring.isStartedCheck = true;
  }

  const isFull = (edge: BondEdge) => endsOf(molecule, edge).some(isNitrogenOfThree);
  const isSaturated = (edge: BondEdge) =>
    endsOf(molecule, edge).some((atom) => isNitrogenOfThree(atom) && atom.neighbourCount !== atom.value.bondCount);
  for (const edge of shared) if (!edge.isChecked || (!edge.isHaveLine && !edge.isNotHaveLine)) settle(molecule, edge, isFull);
  for (const edge of deferred) if (!edge.isChecked) settle(molecule, edge, isSaturated);
}
