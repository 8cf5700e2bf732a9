import { rememberRecent } from './recent';

const searches = rememberRecent((_text: string) => new Map<string, { from: number; index: number }>());

/**
 * The next place of a marker, or -1. The last answer is kept for each marker: without it, thousands of formulas that are
 * opened and never closed would each search the rest of the text.
 */
export function nextIndexOf(text: string, marker: string, from: number): number {
  const known = searches(text);
  const last = known.get(marker);
  if (last && last.from <= from && (last.index < 0 || last.index >= from)) return last.index;
  const index = text.indexOf(marker, from);
  known.set(marker, { from, index });
  return index;
}
