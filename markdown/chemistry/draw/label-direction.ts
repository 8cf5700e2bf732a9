import { PlaneVector } from '../geometry/vector';
import type { GraphVertex, TextDirection } from '../molecule/vertex';

export interface LabelPlace {
  direction: TextDirection;
  /** An end atom's label is never written from top to bottom. */
  isTerminal: boolean;
}

/** A way to write a label, and where what follows the symbol then stands, seen from the atom, in halves of the font size. */
interface Choice {
  direction: TextDirection;
  x: number;
  y: number;
}

/** The charge of a letter that stands alone. */
const chargeChoices: Choice[] = [
  { direction: 'up', x: 0.95, y: -2.25 },
  { direction: 'right', x: 1.9, y: -0.55 },
  { direction: 'down', x: 0.95, y: 2.25 },
  { direction: 'left', x: -1.7, y: -0.55 },
];
/** Hydrogens beside the symbol. */
const besideChoices = (usual: TextDirection): Choice[] => [
  { direction: usual === 'left' ? 'right' : usual, x: 3, y: 0.4 },
  { direction: 'left', x: -3, y: 0.4 },
];
const enoughRoom = 0.8;

/** How far a point lies from the atom's own bonds and from all other atoms. */
function roomAt(point: PlaneVector, atom: GraphVertex, vertices: GraphVertex[], half: number): number {
  const way = PlaneVector.subtract(point, atom.position);
  let room = Number.POSITIVE_INFINITY;
  for (const id of atom.neighbours) {
    const bond = PlaneVector.subtract(vertices[id].position, atom.position).normalize();
    if (PlaneVector.dot(way, bond) > 0) room = Math.min(room, Math.abs(way.x * bond.y - way.y * bond.x));
  }
  for (const other of vertices) {
    if (other === atom || !other.value.isDrawn) continue;
    const label = other.value.element === 'C' ? 0 : half;
    room = Math.min(room, point.distance(other.position) - label);
  }
  return room / half;
}

/** The usual direction, unless something stands there already: a minus that lies on a bond can't be seen. */
function freeDirection(choices: Choice[], usual: TextDirection, atom: GraphVertex, vertices: GraphVertex[], half: number): TextDirection {
  const rooms = choices.map(({ direction, x, y }) => {
    const point = new PlaneVector(atom.position.x + x * half, atom.position.y + y * half);
    return { direction, room: roomAt(point, atom, vertices, half) };
  });
  if (rooms.some(({ direction, room }) => direction === usual && room > enoughRoom)) return usual;
  return rooms.reduce((best, choice) => (choice.room > best.room + 1e-6 ? choice : best)).direction;
}

/**
 * The way in which a label is written: away from the bonds. Only single letters can stand below one another, and more than two of
 * them would leave the drawing.
 */
export function placeLabel(atom: GraphVertex, vertices: GraphVertex[], hydrogens: number, fontSize: number): LabelPlace {
  const { element, bracket, hasAttachedPseudoElements } = atom.value;
  const usual = atom.getTextDirection(vertices);
  const isTerminal = atom.isTerminal();
  const free = (choices: Choice[]) => ({ direction: freeDirection(choices, usual, atom, vertices, fontSize / 2), isTerminal });
  const additions = [bracket?.charge, bracket?.isotope, hydrogens > 0, hydrogens > 1].filter(Boolean).length;
  if (hasAttachedPseudoElements || (isTerminal && !additions)) return { direction: usual, isTerminal };
  if (isTerminal) return free(besideChoices(usual));
  if (element.length > 1 && !additions) return { direction: 'down', isTerminal: true };
  if (element.length > 1 || additions > 1) return free(besideChoices(usual === 'left' ? 'left' : 'right'));
  return bracket?.charge ? free(chargeChoices) : { direction: usual, isTerminal };
}
