import type { BracketAtom, RingBondRef } from '../smiles/tree';
import { atomicNumbers, maxBonds } from './elements';

/** A group of equal end atoms that is written in the label of the atom they hang on. */
export interface PseudoElement {
  element: string;
  count: number;
  hydrogenCount: number;
  previousElement: string | null;
  /** Empty when the text can't give the atom a charge. */
  charge: number | '';
}

/** What is known of an atom apart from its place in the graph and in the drawing. */
export class AtomValue {
  readonly element: string;
  readonly isPartOfAromaticRing: boolean;
  branchBond: string | null = null;
  ringbonds: RingBondRef[] = [];
  bracket: BracketAtom | null = null;
  /** The orders of its bonds, added up. */
  bondCount = 0;
  neighbouringElements: string[] = [];

  /** Ids of its rings. */
  rings: number[] = [];

  isDrawn = true;
  /** Forces a label. */
  drawExplicit = false;
  hasHydrogen = false;
  /** How many atoms follow one another in the branch that begins here. */
  subtreeDepth = 1;

  isStereoCenter = false;
  /** "R", "S" or empty. */
  chirality = '';
  attachedPseudoElements: Record<string, PseudoElement> = {};
  hasAttachedPseudoElements = false;
  /** It has end atoms that could be written in its label. */
  hasPseudoElements = false;

  constructor(
    symbol: string,
    readonly bondType = '-',
  ) {
    // Lower case tells that the atom is aromatic, in "se" and "as" too.
    this.element = symbol.charAt(0).toUpperCase() + symbol.slice(1);
    this.isPartOfAromaticRing = this.element !== symbol || symbol === '*';
  }

  addNeighbouringElement(element: string): void {
    this.neighbouringElements.push(element);
  }

  attachPseudoElement(element: string, previousElement: string | null, hydrogenCount?: number | null, charge?: number | '' | null): void {
    const group = { element, count: 0, hydrogenCount: hydrogenCount ?? 0, previousElement, charge: charge ?? 0 };
    const key = `${group.hydrogenCount}${element}${group.charge}`;
    this.attachedPseudoElements[key] ??= group;
    this.attachedPseudoElements[key].count++;
    this.hasAttachedPseudoElements = true;
  }

  getAttachedPseudoElements(): Record<string, PseudoElement> {
    return Object.fromEntries(Object.entries(this.attachedPseudoElements).sort(([a], [b]) => (a < b ? -1 : 1)));
  }

  isHeteroAtom(): boolean {
    return this.element !== 'C' && this.element !== 'H';
  }

  getAtomicNumber(): number | undefined {
    return atomicNumbers[this.element];
  }

  getMaxBonds(): number | undefined {
    return maxBonds[this.element];
  }
}
