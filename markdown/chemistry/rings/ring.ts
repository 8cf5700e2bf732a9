import { PlaneVector } from '../geometry/vector';
import type { GraphVertex } from '../molecule/vertex';

export class MoleculeRing {
  id = -1;
  /** Ids of the rings that share an atom with it. */
  neighbours: number[] = [];
  positioned = false;
  center = new PlaneVector();
  /** The rings that a merged bridged system stands for. */
  rings: MoleculeRing[] = [];
  isBridged = false;
  isSpiro = false;
  isFused = false;
  /** 0 until it is placed as a polygon. */
  centralAngle = 0;

  // Marks of the rules that choose the second lines of aromatic rings.
  membersS: number[] = [];
  edges: number[] = [];
  edgesR: number[] = [];
  elements: string[] = [];
  isDrawed = false;
  hasHydrogen = false;
  hasOuterDoubleBond = false;
  hasDoubleBondWithO = false;
  isStartedCheck = false;

  /** The members of a single ring follow one another round it. */
  constructor(readonly members: number[]) {}

  getSize(): number {
    return this.members.length;
  }

  contains(vertexId: number): boolean {
    return this.members.includes(vertexId);
  }

  getPolygon(vertices: GraphVertex[]): PlaneVector[] {
    return this.members.map((id) => vertices[id].position);
  }

  /** The inner angle of the placed polygon. */
  getAngle(): number {
    return Math.PI - this.centralAngle;
  }

  getDoubleBondCount(vertices: GraphVertex[]): number {
    return this.members.filter((id) => vertices[id].value.bondType === '=' || vertices[id].value.branchBond === '=').length;
  }

  isBenzeneLike(vertices: GraphVertex[]): boolean {
    const doubleBonds = this.getDoubleBondCount(vertices);
    return (this.getSize() === 6 && doubleBonds === 3) || (this.getSize() === 5 && doubleBonds === 2);
  }
}

/** Two rings with the atoms that they share. */
export class RingJunction {
  id = -1;
  readonly firstRingId: number;
  readonly secondRingId: number;
  readonly vertices: Set<number>;

  constructor(first: MoleculeRing, second: MoleculeRing) {
    this.firstRingId = first.id;
    this.secondRingId = second.id;
    this.vertices = new Set(first.members.filter((id) => second.contains(id)));
  }
}
