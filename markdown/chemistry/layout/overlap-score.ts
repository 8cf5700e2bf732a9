import type { GraphVertex } from '../molecule/vertex';

/** Sums that differ by less are equal: they were only added up in another order. */
const precision = 1e-9;

/**
 * Tells how much atoms lie on each other: each two that are nearer than a bond count by the part of it that is missing. The
 * atoms are kept in squares as wide as a bond, so that one that moves is compared only with those around it.
 */
export class OverlapScore {
  total = 0;
  /** The same with each overlap cubed: two atoms on one spot weigh more than many that only come near each other. */
  crowding = 0;
  /** The part of each atom. */
  readonly vertexScores: Float64Array;
  private readonly squares = new Map<number, GraphVertex[]>();

  constructor(
    private readonly vertices: GraphVertex[],
    private readonly bondLength: number,
  ) {
    this.vertexScores = new Float64Array(vertices.length);
    for (const vertex of vertices) this.add(vertex);
  }

  /** Counts atoms again that `change` moves. */
  update(ids: number[], change: () => void): void {
    const moved = ids.map((id) => this.vertices[id]);
    for (const vertex of moved) this.remove(vertex);
    change();
    for (const vertex of moved) this.add(vertex);
  }

  isAbove(total: number): boolean {
    return this.total > total + precision;
  }

  /** The nearest atom, if one is nearer than a bond. */
  closestTo(vertex: GraphVertex): GraphVertex | undefined {
    const others = this.around(vertex).filter((other) => other !== vertex);
    const distances = others.map(({ position }) => position.distance(vertex.position));
    const nearest = Math.min(...distances);
    return nearest < this.bondLength ? others[distances.indexOf(nearest)] : undefined;
  }

  private add(vertex: GraphVertex): void {
    if (!vertex.value.isDrawn) return;
    this.count(vertex, 1);
    const key = this.squareAt(vertex, 0, 0);
    const square = this.squares.get(key);
    if (square) square.push(vertex);
    else this.squares.set(key, [vertex]);
  }

  private remove(vertex: GraphVertex): void {
    if (!vertex.value.isDrawn) return;
    const square = this.squares.get(this.squareAt(vertex, 0, 0));
    square?.splice(square.indexOf(vertex), 1);
    this.count(vertex, -1);
  }

  private count(vertex: GraphVertex, sign: 1 | -1): void {
    for (const other of this.around(vertex)) {
      const distance = vertex.position.distance(other.position);
      if (distance >= this.bondLength) continue;
      const overlap = (sign * (this.bondLength - distance)) / this.bondLength;
      this.total += overlap;
      this.crowding += overlap ** 3;
      this.vertexScores[vertex.id] += overlap;
      this.vertexScores[other.id] += overlap;
    }
  }

  private around(vertex: GraphVertex): GraphVertex[] {
    const steps = [-1, 0, 1];
    return steps.flatMap((right) => steps.flatMap((down) => this.squares.get(this.squareAt(vertex, right, down)) ?? []));
  }

  private squareAt({ position }: GraphVertex, right: number, down: number): number {
    const column = Math.floor(position.x / this.bondLength) + right;
    return column * 1_000_003 + Math.floor(position.y / this.bondLength) + down;
  }
}
