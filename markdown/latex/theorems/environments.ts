import type { BlockState } from '../../engine/framework';
import { pushText } from '../../engine/rules/document-lines';
import { getInlineCodeListFromString } from '../../engine/scan/code-spans';
import { textBeside } from '../beside-environment';

/** \begin or \end of an environment; places count in the source of the block state. */
interface Marker {
  name: string;
  line: number;
  start: number;
  end: number;
  /** Of a beginning: the next end of its name, and the one that balances it. */
  nextEnd?: Marker;
  balancedEnd?: Marker;
}

const markers = /\\(begin|end)\s*\{([^{}\\\n]*)\}/g;

function findMarkers(state: BlockState): Marker[] {
  const beginnings: Marker[] = [];
  const open = new Map<string, { since: Marker[]; nested: Marker[] }>();
  let line = 0;
  for (const match of state.src.matchAll(markers)) {
    while (state.eMarks[line] < match.index) line++;
    const name = match[2].trim();
    const marker: Marker = { name, line, start: match.index, end: match.index + match[0].length };
    const { since, nested } = open.get(name) ?? { since: [], nested: [] };
    open.set(name, { since, nested });
    if (match[1] === 'begin') {
      beginnings.push(marker);
      since.push(marker);
      nested.push(marker);
    } else {
      for (const beginning of since.splice(0)) beginning.nextEnd = marker;
      const beginning = nested.pop();
      if (beginning) beginning.balancedEnd = marker;
    }
  }
  return beginnings;
}

const found = new WeakMap<BlockState, Map<number, Marker[]>>();

/** The environments that begin on a line. All of a text are looked for at once: each of its lines may ask. */
export function beginningsOn(state: BlockState, line: number): Marker[] {
  let byLine = found.get(state);
  if (!byLine) {
    byLine = new Map();
    for (const marker of findMarkers(state)) byLine.set(marker.line, [...(byLine.get(marker.line) ?? []), marker]);
    found.set(state, byLine);
  }
  const start = state.bMarks[line];
  const spans = getInlineCodeListFromString(state.src.slice(start, state.eMarks[line]));
  const isCode = (pos: number) => spans.some((span) => span.posStart <= pos && pos < span.posEnd);
  return (byLine.get(line) ?? []).filter((marker) => marker.start >= start && !isCode(marker.start - start));
}

/** The text of an environment, line by line, and what stands beside it. */
export interface EnvironmentText {
  before: string;
  lines: string[];
  /** The line of the first of them, and where on it the text begins when the opener stands before it. */
  firstLine: number;
  bMarks?: number;
  behind: string;
  map: [number, number];
}

/** Reads from behind the opener to the end marker. */
export function readEnvironment(state: BlockState, { line, start }: Marker, bodyStart: number, end: Marker): EnvironmentText {
  const { src, bMarks, eMarks, tShift } = state;
  const lineStart = bMarks[line] + tShift[line];
  const lines: string[] = [];
  for (let i = line; i <= end.line; i++) {
    const from = i === line ? bodyStart : bMarks[i];
    lines.push(src.slice(from, i === end.line ? end.start : eMarks[i]));
  }
  const beginsBelow = !lines[0].trim();
  if (beginsBelow) lines.shift();
  return {
    before: textBeside(src.slice(lineStart, start)),
    lines,
    firstLine: beginsBelow ? line + 1 : line,
    bMarks: beginsBelow ? undefined : bodyStart - lineStart,
    behind: textBeside(src.slice(end.end, eMarks[end.line])),
    map: [line, end.line + 1],
  };
}

/** Pushes an environment within its wrapper. Text on the lines of its markers stays, before it and after it. */
export function pushEnvironment(state: BlockState, className: string, text: EnvironmentText, pushInside: () => void): void {
  const { before, behind, map } = text;
  const currentTag = { ...state.env.lastTag };
  const open = state.push('paragraph_open', 'div', 1);
  open.attrs = [['class', className]];
  open.map = map;
  if (before) pushText(state, before, [map[0], map[0] + 1]);
  pushInside();
  // Labels from here on belong to the heading again.
  if (behind) pushText(state, behind, [map[1] - 1, map[1]], { currentTag });
  Object.assign(state.push('paragraph_close', 'div', -1), { currentTag });
  state.line = map[1];
}
