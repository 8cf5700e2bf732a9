import type { PlaneVector } from '../geometry/vector';
import type { MoleculeGraph } from '../molecule/graph';
import type { DrawerOptions } from '../options';
import type { MoleculeRing } from '../rings/ring';
import { springStarts } from './spring-starts';

/** The fewest bonds from each listed atom to each, over listed atoms only. */
function getSubgraphDistanceMatrix(graph: MoleculeGraph, atoms: number[]): Float64Array[] {
  const places = new Map(atoms.map((atom, place) => [atom, place]));
  const neighbours = atoms.map((atom) => graph.vertices[atom].neighbours.flatMap((id) => places.get(id) ?? []));
  return neighbours.map((_, start) => {
    const distances = new Float64Array(atoms.length).fill(Number.POSITIVE_INFINITY);
    distances[start] = 0;
    const reached = [start];
    for (const at of reached)
      for (const next of neighbours[at]) {
        if (distances[next] < Number.POSITIVE_INFINITY) continue;
        distances[next] = distances[at] + 1;
        reached.push(next);
      }
    return distances;
  });
}

/** Atoms joined by springs: each two want to be as far apart as the bonds between them are long. */
class Springs {
  /** How strongly each atom is drawn away from where it is. */
  private readonly pullX: Float64Array;
  private readonly pullY: Float64Array;

  constructor(
    readonly x: Float64Array,
    readonly y: Float64Array,
    private readonly distances: Float64Array[],
    private readonly bondLength: number,
  ) {
    this.pullX = new Float64Array(x.length);
    this.pullY = new Float64Array(x.length);
    for (let atom = 0; atom < x.length; atom++) this.pull(atom, 0);
  }

  energy(atom: number): number {
    return this.pullX[atom] ** 2 + this.pullY[atom] ** 2;
  }

  /** Moves an atom to where its springs would be at rest if they pulled evenly, by Newton's method. */
  move(atom: number): void {
    const { x, y, bondLength, pullX, pullY } = this;
    const distances = this.distances[atom];
    let [xx, yy, xy, strengths] = [0, 0, 0, 0];
    for (let other = 0; other < x.length; other++) {
      if (other === atom) continue;
      const [dx, dy] = [x[atom] - x[other], y[atom] - y[other]];
      const strength = bondLength / distances[other] ** 2;
      const tension = (strength * bondLength * distances[other]) / Math.sqrt(dx * dx + dy * dy) ** 3;
      xx += strength - tension * dy * dy;
      yy += strength - tension * dx * dx;
      xy += tension * dx * dy;
      strengths += strength;
    }
    const [px, py] = [pullX[atom], pullY[atom]];
    const determinant = xx * yy - xy * xy;
    this.pull(atom, -1);
    if (determinant > 0 && xx > 0) {
      x[atom] += (xy * py - yy * px) / determinant;
      y[atom] += (xy * px - xx * py) / determinant;
    } else {
      // On a ridge the method would lead upwards, and back again without end.
      x[atom] -= px / strengths;
      y[atom] -= py / strengths;
    }
    this.pull(atom, 1);
  }

  /** Adds up what pulls at an atom, and adds its own pull to the others (1), takes it from them (-1) or leaves them alone (0). */
  private pull(atom: number, sign: -1 | 0 | 1): void {
    const { x, y, bondLength, pullX, pullY } = this;
    const distances = this.distances[atom];
    let [sumX, sumY] = [0, 0];
    for (let other = 0; other < x.length; other++) {
      if (other === atom) continue;
      const [dx, dy] = [x[atom] - x[other], y[atom] - y[other]];
      const force = (bondLength / distances[other] ** 2) * (1 - (bondLength * distances[other]) / Math.sqrt(dx * dx + dy * dy));
      sumX += force * dx;
      sumY += force * dy;
      pullX[other] -= sign * force * dx;
      pullY[other] -= sign * force * dy;
    }
    [pullX[atom], pullY[atom]] = [sumX, sumY];
  }
}

/** Moves one atom after another, always the one with the strongest pull, until none is left that matters. */
function settle(springs: Springs, movable: number[], opts: DrawerOptions): void {
  for (let round = 0; round < opts.kkMaxIteration; round++) {
    let strongest = movable[0];
    for (const atom of movable) if (springs.energy(atom) > springs.energy(strongest)) strongest = atom;
    if (!(springs.energy(strongest) > opts.kkThreshold)) return;
    for (let step = 0; step < opts.kkMaxInnerIteration && springs.energy(strongest) > opts.kkInnerThreshold; step++)
      springs.move(strongest);
  }
}

/** Places a bridged system. Atoms that have a place keep it and pull the others. */
export function kkLayout(graph: MoleculeGraph, ring: MoleculeRing, center: PlaneVector, opts: DrawerOptions): void {
  const vertices = ring.members.map((id) => graph.vertices[id]);
  const starts = springStarts(graph, ring, center, opts.bondLength);
  const springs = new Springs(
    Float64Array.from(starts, ({ x }) => x),
    Float64Array.from(starts, ({ y }) => y),
    getSubgraphDistanceMatrix(graph, ring.members),
    opts.bondLength,
  );
  const movable = [...vertices.keys()].filter((index) => !vertices[index].positioned);
  settle(springs, movable, opts);
  for (const [index, vertex] of vertices.entries()) {
    vertex.setPosition(springs.x[index], springs.y[index]);
    vertex.positioned = true;
    vertex.forcePositioned = true;
  }
}
