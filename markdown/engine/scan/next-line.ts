import type { BlockState } from '../framework';

interface Search {
  from: number;
  found: number;
}
const searches = new WeakMap<BlockState, Map<string, Search>>();

/**
 * The next line for which something holds, remembered for the block being parsed: an opening line that nothing closes would
 * otherwise be followed to the end of the text again from each such line. The purpose names what is looked for.
 */
export function findNextLine(state: BlockState, purpose: string, from: number, endLine: number, holds: (line: number) => boolean): number {
  const known = searches.get(state) ?? new Map<string, Search>();
  searches.set(state, known);
  // Within a quote or a list item the same lines begin elsewhere.
  const key = [purpose, state.parentType, state.level, state.blkIndent, endLine].join(' ');
  const last = known.get(key);
  if (last && last.from <= from && from <= last.found) return last.found;
  let found = from;
  while (found < endLine && !holds(found)) found++;
  known.set(key, { from, found });
  return found;
}
