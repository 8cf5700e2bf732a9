import type { Motion } from '../geometry/motion';
import { meanAngle } from '../geometry/polygon';
import { PlaneVector } from '../geometry/vector';
import type { AtomValue } from './atom';

export type TextDirection = 'left' | 'right' | 'up' | 'down';

/** Labels are written away from the bonds. */
const textDirections = new Map<number, TextDirection>([
  [0, 'right'],
  [-1, 'up'],
  [2, 'left'],
  [-2, 'left'],
]);

/** An atom in its place: in the graph and in the drawing. */
export class GraphVertex {
  id = -1;
  /** Moved, never replaced: see `previousPosition`. */
  readonly position: PlaneVector;
  /** The position of the atom from which this one was placed. It is that very point, so it moves with the atom. */
  previousPosition = new PlaneVector();
  positioned = false;
  /** Placed by springs. */
  forcePositioned = false;
  /** The turn that was taken to place it. */
  angle: number | null = null;

  /** The atom before it in the text that it is bonded to. */
  parentVertexId: number | null = null;
  /** Bonded atoms. Around a stereocentre they stand as in the text; elsewhere partners of ring numbers come last. */
  neighbours: number[] = [];
  /** Where among them the partners of ring numbers belong. */
  ringbondPlace = Number.POSITIVE_INFINITY;
  /** Ids of its bonds. One that closes a ring stands here twice: the rules for aromatic rings count on it. */
  edges: number[] = [];

  // Marks of the rules that choose the second lines of aromatic rings.
  hasDoubleBondWithO = false;
  isAtomVertex = false;

  constructor(
    readonly value: AtomValue,
    x = 0,
    y = 0,
  ) {
    this.position = new PlaneVector(x, y);
  }

  setPosition(x: number, y: number): void {
    this.position.x = x;
    this.position.y = y;
  }

  setPositionFromVector({ x, y }: PlaneVector): void {
    this.setPosition(x, y);
  }

  move(motion: Motion): void {
    const { x, y } = this.position;
    this.setPosition(motion.x(x, y), motion.y(x, y));
  }

  get neighbourCount(): number {
    return this.neighbours.length;
  }

  /** It ends a chain, or its neighbours are written in its label. */
  isTerminal(): boolean {
    return this.value.hasAttachedPseudoElements || this.neighbours.length < 2;
  }

  /** The direction in which the atom was placed, or in which it lies from another point. */
  getAngle(from = this.previousPosition): number {
    return PlaneVector.subtract(this.position, from).angle();
  }

  getTextDirection(vertices: GraphVertex[]): TextDirection {
    const angles = this.getDrawnNeighbours(vertices).map((id) => this.getAngle(vertices[id].position));
    return textDirections.get(Math.round(meanAngle(angles) / (Math.PI / 2))) ?? 'down';
  }

  getNeighbours(except: number | null = null): number[] {
    return this.neighbours.filter((id) => id !== except);
  }

  getDrawnNeighbours(vertices: GraphVertex[]): number[] {
    return this.neighbours.filter((id) => vertices[id].value.isDrawn);
  }
}
