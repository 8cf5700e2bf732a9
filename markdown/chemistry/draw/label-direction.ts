import { PlaneVector } from '../geometry/vector';
import type { GraphVertex, TextDirection } from '../molecule/vertex';

export interface LabelPlace {
  direction: TextDirection;
  /** An end atom's label is never written from top to bottom. */
  isTerminal: boolean;
}

type Places = [TextDirection, PlaneVector][];

/** Where the charge of a one-letter symbol stands, seen from the atom, in halves of the font size. */
const chargePlaces: Places = [
  ['up', new PlaneVector(0.95, -2.25)],
  ['right', new PlaneVector(1.9, -0.55)],
  ['down', new PlaneVector(0.95, 2.25)],
  ['left', new PlaneVector(-1.7, -0.55)],
];
/** Where hydrogens stand that are written beside the symbol. */
const hydrogenPlaces: Places = [
  ['right', new PlaneVector(3, 0.4)],
  ['left', new PlaneVector(-3, 0.4)],
];
const enoughRoom = 0.8;

/** How far a point beside the atom lies from the nearest of its bonds. */
function roomAt(point: PlaneVector, bonds: PlaneVector[]): number {
  const distances = bonds.map((bond) => {
    const along = PlaneVector.dot(point, bond);
    return along > 0 ? Math.abs(point.x * bond.y - point.y * bond.x) : point.length();
  });
  return Math.min(...distances);
}

/** The usual direction, unless a bond runs there: a minus that lies on a bond can't be seen. */
function freeDirection(places: Places, vertex: GraphVertex, vertices: GraphVertex[]): TextDirection {
  const bonds = vertex.neighbours.map((id) => PlaneVector.subtract(vertices[id].position, vertex.position).normalize());
  const usual = vertex.getTextDirection(vertices);
  const rooms = places.map(([direction, point]) => ({ direction, room: roomAt(point, bonds) }));
  if (rooms.some(({ direction, room }) => direction === usual && room > enoughRoom)) return usual;
  return rooms.reduce((best, place) => (place.room > best.room + 1e-6 ? place : best)).direction;
}

/**
 * The way in which a label is written: away from the bonds. Only single letters can stand below one another, and more than two of
 * them would leave the drawing.
 */
export function placeLabel(vertex: GraphVertex, vertices: GraphVertex[], hydrogens: number): LabelPlace {
  const { element, bracket, hasAttachedPseudoElements } = vertex.value;
  const direction = vertex.getTextDirection(vertices);
  const isTerminal = vertex.isTerminal();
  if (isTerminal || hasAttachedPseudoElements) return { direction, isTerminal };
  const { charge, isotope } = bracket ?? {};
  const additions = [charge, isotope, hydrogens > 0, hydrogens > 1].filter(Boolean).length;
  if (element.length > 1 && !additions) return { direction: 'down', isTerminal: true };
  if (element.length > 1 || additions > 1) return { direction: freeDirection(hydrogenPlaces, vertex, vertices), isTerminal };
  return { direction: charge ? freeDirection(chargePlaces, vertex, vertices) : direction, isTerminal };
}
