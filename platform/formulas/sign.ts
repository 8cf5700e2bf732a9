import type { Box } from './geometry';

/** One way to read a sign. Its size and baseline follow from it: a `c` of this height is larger than a `C`. */
export interface Reading {
  tex: string;
  likelihood: number;
  /** The font size. */
  em: number;
  baseline: number;
}

/** A sign with its place, out of a picture or a document. The unit is any, y grows downwards. */
export interface Sign extends Box {
  /** The most likely one first. Documents are sure: they give one, with likelihood 1. */
  readings: Reading[];
  /**
   * Fractions, tables and large signs stand centred on the height of the minus, wherever their baseline is. This is
   * that height.
   */
  axis?: number;
  /** What only documents tell. */
  printed?: {
    /** Whether it is a drawn line, as the bar of a fraction is. A minus is none. */
    rule: boolean;
    /** Where the pen was before and after it. Slanted letters lean out of this room. */
    start: number;
    end: number;
  };
}
