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

/** How far a text can be trusted, from 0 to 100. */
export function confidenceOf({ words, formulas }: Passage): number {
  const all = [...words.map(({ confidence }) => confidence), ...formulas.map(({ agreement }) => 100 * agreement)];
  return all.reduce((sum, one) => sum + one, 0) / (all.length || 1);
}

/** Stands for a formula that can be read neither as such nor as words. */
export const gap: Passage = { text: '[…]', words: [], formulas: [], gaps: 1 };
