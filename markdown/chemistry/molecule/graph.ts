import type { SmilesNode } from '../smiles/tree';
import type { BondEdge } from './bond';
import { buildGraph } from './build-graph';
import type { GraphVertex } from './vertex';

/** The atoms and bonds of one text. Ids are places in the lists and never change. */
export class MoleculeGraph {
  readonly vertices: GraphVertex[] = [];
  readonly edges: BondEdge[] = [];

  constructor(
    tree: SmilesNode | null = null,
    readonly isomeric = false,
  ) {
    if (tree) buildGraph(this, tree);
  }

  addVertex(vertex: GraphVertex): number {
    vertex.id = this.vertices.length;
    this.vertices.push(vertex);
    return vertex.id;
  }

  /** A dot is kept as an edge, but bonds nothing: its atoms have all their hydrogens and don't know of one another. */
  addEdge(edge: BondEdge): number {
    edge.id = this.edges.length;
    this.edges.push(edge);
    if (edge.bondType === '.') return edge.id;
    const ends = [this.vertices[edge.sourceId], this.vertices[edge.targetId]];
    edge.isPartOfAromaticRing = ends.every(({ value }) => value.isPartOfAromaticRing);
    for (const { edges, value } of ends) {
      edges.push(edge.id);
      value.bondCount += edge.weight;
    }
    return edge.id;
  }

  getEdge(a: number, b: number): BondEdge | null {
    const id = this.vertices[a].edges.find((edgeId) => {
      const { sourceId, targetId } = this.edges[edgeId];
      return sourceId === b || targetId === b;
    });
    return id === undefined ? null : this.edges[id];
  }

  hasEdge(a: number, b: number): boolean {
    return this.getEdge(a, b) !== null;
  }

  /** The ids of an atom's bonds, in the order of its neighbours. */
  getEdges(vertexId: number): number[] {
    return this.vertices[vertexId].neighbours.map((id) => this.getEdge(vertexId, id)?.id ?? -1);
  }

  getVertexList(): number[] {
    return this.vertices.map(({ id }) => id);
  }

  /** Visits the atoms of one molecule after another, nearest first. */
  traverseBF(start: number, visit: (vertex: GraphVertex) => void): void {
    const met = new Set<number>();
    for (const first of [start, ...this.vertices.keys()]) {
      if (met.has(first)) continue;
      met.add(first);
      const queue = [first];
      for (const id of queue) {
        visit(this.vertices[id]);
        const next = this.vertices[id].neighbours.filter((neighbour) => !met.has(neighbour));
        for (const neighbour of next) met.add(neighbour);
        queue.push(...next);
      }
    }
  }
}
