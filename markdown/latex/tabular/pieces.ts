import { rememberRecent } from '../../engine/scan/recent';
import { codeSpans } from '../code';
import { readGroups } from '../text/groups';

// A position such as [t] says how the table sits in its line. The columns may stand on the next line.
const begin = '\\\\begin\\s*\\{tabular\\}\\s*(?:\\[[^[\\]{}]*\\]\\s*)?(?=\\{|$)';
const end = '\\\\end\\s*\\{tabular\\}';
export const openTabular = new RegExp(`^${begin}`);
export const closeTabular = new RegExp(`^${end}`);
const markers = new RegExp(`(${begin})|${end}`, 'g');

interface Marker {
  begins: boolean;
  start: number;
  end: number;
}

function findMarkers(text: string): Marker[] {
  const codeAt = codeSpans(text);
  const found = [...text.matchAll(markers)].filter(({ index }) => !codeAt(index));
  return found.map(({ 0: marker, 1: opener, index }) => ({ begins: !!opener, start: index, end: index + marker.length }));
}

/** A table in a text: its column specification, its body, and where it ends. */
export interface Table {
  specification: string;
  body: string;
  end: number;
}

const tableEnds = rememberRecent((text: string) => {
  const ends = new Map<number, { opener: Marker; closer: Marker }>();
  const open: Marker[] = [];
  for (const marker of findMarkers(text)) {
    const opener = marker.begins ? open.push(marker) && undefined : open.pop();
    if (opener) ends.set(opener.start, { opener, closer: marker });
  }
  return ends;
});

/** The table that begins at a position of a text. */
export function tableAt(text: string, position: number): Table | undefined {
  const found = tableEnds(text).get(position);
  if (!found) return undefined;
  const { opener, closer } = found;
  const source = text.slice(opener.end, closer.start);
  const columns = readGroups(source, 0, 1);
  // Without a closing brace of its own the specification ends at the first one.
  const bodyStart = columns?.end ?? source.indexOf('}') + 1;
  return { specification: columns?.groups[0] ?? source.slice(1, bodyStart - 1), body: source.slice(bodyStart), end: closer.end };
}

/** A piece of a text: a whole table, or what stands around the outermost tables. */
export interface Piece {
  type: 'inline' | 'tabular';
  content: string;
}

/** Cuts a text into its outermost tables and the text around them. Null when it has none. */
export function parseInlineTabular(text: string): { pieces: Piece[] } | { error: string } | null {
  const found = findMarkers(text);
  const opened = found.filter(({ begins }) => begins).length;
  if (found.length === 0) return null;
  if (opened === found.length) return { error: 'Not found end{tabular}!' };
  if (opened === 0) return { error: 'Not found begin{tabular}!' };
  if (opened * 2 !== found.length) return { error: 'Open and close tags mismatch!' };

  const pieces: Piece[] = [];
  let depth = 0;
  let done = 0;
  const add = (type: Piece['type'], to: number) => {
    if (to > done) pieces.push({ type, content: text.slice(done, to) });
    done = to;
  };
  for (const { begins, start, end } of found) {
    if (begins && depth++ === 0) add('inline', start);
    else if (!begins && --depth === 0) add('tabular', end);
  }
  add('inline', text.length);
  return { pieces };
}
