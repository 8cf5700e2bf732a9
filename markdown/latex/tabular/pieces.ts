import { readGroups } from '../text/groups';
import { getSubCode, restore } from '../text/placeholders';

/** A piece of a text: running text, or the body of a table with its column specification. */
export type Piece = { type: 'inline'; content: string } | { type: 'tabular'; content: string; align: string };

// A position such as [t] says how the table sits in its line. The columns may stand on the next line.
const begin = '\\\\begin\\s*\\{tabular\\}\\s*(?:\\[[^[\\]{}]*\\]\\s*)?(?=\\{|$)';
const end = '\\\\end\\s*\\{tabular\\}';
export const openTabular = new RegExp(`^${begin}`);
export const closeTabular = new RegExp(`^${end}`);
const markers = new RegExp(`(${begin})|${end}`, 'g');

function readTable(source: string): Piece {
  const columns = readGroups(source, 0, 1);
  // Without a closing brace of its own the specification ends at the first one.
  const end = columns?.end ?? source.indexOf('}') + 1;
  return { type: 'tabular', align: columns?.groups[0] ?? source.slice(1, end - 1), content: source.slice(end) };
}

/** Cuts a text into its outermost tables and what stands around them. Null when it has none. */
export function parseInlineTabular(text: string): { pieces: Piece[] } | { error: string } | null {
  const source = getSubCode(text);
  const found = [...source.matchAll(markers)];
  const opened = found.filter(([, isBegin]) => isBegin).length;
  if (found.length === 0) return null;
  if (opened === found.length) return { error: 'Not found end{tabular}!' };
  if (opened === 0) return { error: 'Not found begin{tabular}!' };
  if (opened * 2 !== found.length) return { error: 'Open and close tags mismatch!' };

  const pieces: Piece[] = [];
  let depth = 0;
  let done = 0;
  for (const { 0: marker, 1: isBegin, index } of found) {
    if (isBegin ? depth++ === 0 : --depth === 0) {
      const content = source.slice(done, index);
      if (!isBegin) pieces.push(readTable(content));
      else if (content) pieces.push({ type: 'inline', content: restore(content) });
      done = index + marker.length;
    }
  }
  return { pieces: [...pieces, { type: 'inline', content: restore(source.slice(done)) }] };
}
