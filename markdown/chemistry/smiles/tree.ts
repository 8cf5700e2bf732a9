/** An atom written in square brackets. What the text leaves out is null. */
export interface BracketAtom {
  isotope: number | null;
  element: string;
  /** "@", "@@", or a class with its number, such as "TH1". */
  chirality: string | null;
  hcount: number | null;
  charge: number | null;
  class: number | null;
}

export interface RingBondRef {
  /** The symbol before the number, "-" when there is none. */
  bond: string;
  id: number;
}

/** One atom of a chain, with what hangs on it. */
export interface SmilesNode {
  atom: string | BracketAtom;
  isBracket: boolean;
  branches: SmilesNode[];
  branchCount: number;
  ringbonds: RingBondRef[];
  ringbondCount: number;
  /** Only on the first atom of a branch: the symbol behind the parenthesis, "-" when there is none. */
  branchBond?: string;
  /** How many of the branches stand before the ring numbers. Absent in the usual order, where none does. */
  branchesBeforeRingbonds?: number;
  /** The symbol towards the next atom, "-" when there is none. */
  bond: string;
  next: SmilesNode | null;
  hasNext: boolean;
}
