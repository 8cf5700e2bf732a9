import type { MathData } from './math-data';

/** A typeset formula, and how many equation numbers it took. Whoever gets it must not change it. */
export interface Remembered {
  data: Readonly<MathData>;
  numbers: number;
}

/** In characters: enough for a book of formulas with all their formats. */
const capacity = 80_000_000;
const formulas = new Map<string, Remembered>();
let size = 0;

function weigh({ data }: Remembered): number {
  let weight = 200;
  for (const value of Object.values(data)) if (typeof value === 'string') weight += value.length;
  return weight;
}

export function recallFormula(key: string): Remembered | undefined {
  const formula = formulas.get(key);
  if (!formula) return undefined;
  // Set again: the formula used last stays longest.
  formulas.delete(key);
  formulas.set(key, formula);
  return formula;
}

export function rememberFormula(key: string, formula: Remembered): void {
  formulas.set(key, formula);
  size += weigh(formula) + key.length;
  for (const [oldest, { data, numbers }] of formulas) {
    if (size <= capacity) break;
    formulas.delete(oldest);
    size -= weigh({ data, numbers }) + oldest.length;
  }
}
