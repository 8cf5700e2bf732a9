import { initPseudoElements } from '../meaning/collapsed-groups';
import { annotateStereochemistry } from '../meaning/stereocentres';
import { MoleculeGraph } from '../molecule/graph';
import { type DrawerOptions, drawerOptions, type GivenOptions } from '../options';
import type { MoleculeRing, RingJunction } from '../rings/ring';
import type { SmilesNode } from '../smiles/tree';

/** Takes molecules one after another from the tree of their text to a graph whose atoms all have a place. */
export class MoleculeLayout {
  readonly opts: DrawerOptions;
  graph = new MoleculeGraph();
  rings: MoleculeRing[] = [];
  ringConnections: RingJunction[] = [];
  /** Rings that share more than a side: their bonds can't all be equally long. */
  bridgedRing = false;
  totalOverlapScore = 0;

  constructor(options: GivenOptions = {}) {
    this.opts = drawerOptions(options);
  }

  /** Finds out what there is to place. */
  initDraw(tree: SmilesNode): void {
    this.graph = new MoleculeGraph(tree, this.opts.isomeric);
  }

  /** Places it. */
  processGraph(): void {
    const { isomeric, atomVisualization } = this.opts;
    if (isomeric) annotateStereochemistry(this);
    if (atomVisualization === 'default') initPseudoElements(this);
  }

  getTotalOverlapScore(): number {
    return this.totalOverlapScore;
  }

  getRing(id: number): MoleculeRing | undefined {
    return this.rings[id];
  }

  /** The ids of the rings that hold both atoms. */
  getCommonRings(a: number, b: number): number[] {
    const { vertices } = this.graph;
    return vertices[a].value.rings.filter((id) => vertices[b].value.rings.includes(id));
  }

  areVerticesInSameRing(a: number, b: number): boolean {
    return this.getCommonRings(a, b).length > 0;
  }

  isRingAromatic(ring: MoleculeRing): boolean {
    return ring.members.every((id) => this.graph.vertices[id].value.isPartOfAromaticRing);
  }
}
