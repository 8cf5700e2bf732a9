import type { PrintedFormula } from '../formulas/read-formula';
import type { Word } from './words';

/** A piece of the text, and what it was made of: that tells how far it can be trusted. */
export interface Passage {
  text: string;
  words: readonly Word[];
  formulas: readonly PrintedFormula[];
  /** How many formulas in it could not be read. */
  gaps: number;
}

export const joinPassages = (passages: readonly Passage[], join: (texts: string[]) => string): Passage => ({
  text: join(passages.map(({ text }) => text)),
  words: passages.flatMap(({ words }) => words),
  formulas: passages.flatMap(({ formulas }) => formulas),
  gaps: passages.reduce((sum, { gaps }) => sum + gaps, 0),
});

/** Stands for a formula that can be read neither as such nor as words. */
export const gap: Passage = { text: '[…]', words: [], formulas: [], gaps: 1 };
