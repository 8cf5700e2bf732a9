import { initPseudoElements } from '../meaning/collapsed-groups';
import { annotateStereochemistry } from '../meaning/stereocentres';
import { MoleculeGraph } from '../molecule/graph';
import { hideHydrogens } from '../molecule/hidden-hydrogens';
import { SpanningTree } from '../molecule/spanning-tree';
import { type DrawerOptions, drawerOptions, type GivenOptions } from '../options';
import { mergeBridgedRings } from '../rings/bridged';
import { closeRings } from '../rings/close-rings';
import { findRings } from '../rings/find-rings';
import { connectRings, MoleculeRing, type RingJunction } from '../rings/ring';
import type { SmilesNode } from '../smiles/tree';
import { findMarkedBonds, type MarkedBond, mendSides } from './double-bonds';
import { rotateDrawing } from './orient';
import { position } from './position';
import { spaceMolecules } from './space-molecules';
import { untangle } from './untangle';

/** Takes molecules one after another from the tree of their text to a graph whose atoms all have a place. */
export class MoleculeLayout {
  readonly opts: DrawerOptions;
  graph = new MoleculeGraph();
  tree = new SpanningTree(this.graph);
  rings: MoleculeRing[] = [];
  ringConnections: RingJunction[] = [];
  /** As they are placed: a bridged system counts as one ring. */
  placedRings: MoleculeRing[] = [];
  /** The double bonds whose sides the text tells. */
  markedBonds = new Map<number, MarkedBond>();
  totalOverlapScore = 0;

  constructor(options: GivenOptions = {}) {
    this.opts = drawerOptions(options);
  }

  /** Finds out what there is to place. */
  initDraw(tree: SmilesNode): void {
    this.graph = new MoleculeGraph(tree, this.opts.isomeric);
    closeRings(this.graph);
    this.tree = new SpanningTree(this.graph);
    this.rings = findRings(this.graph, this.tree).map((members, id) => new MoleculeRing(members, id));
    this.ringConnections = connectRings(this.rings, this.graph.vertices);
    this.placedRings = mergeBridgedRings(this.rings);
    if (!this.opts.explicitHydrogens) hideHydrogens(this.graph);
    this.markedBonds = findMarkedBonds(this.graph);
  }

  /** Places it. */
  processGraph(): void {
    const { isomeric, atomVisualization } = this.opts;
    position(this);
    mendSides(this);
    this.totalOverlapScore = untangle(this);
    mendSides(this);
    spaceMolecules(this);
    if (isomeric) annotateStereochemistry(this);
    if (atomVisualization === 'default') initPseudoElements(this);
    rotateDrawing(this.graph.vertices);
    for (const ring of this.rings) ring.setCenter(this.graph.vertices);
  }

  /** Whether rings share more than a side: their bonds can't all be equally long. */
  get bridgedRing(): boolean {
    return this.placedRings.some(({ isBridged }) => isBridged);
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
