import { splitOutsideGroups } from '../text/groups';

/** A row as it is written: what stands above it, and its cells. */
export interface Row {
  cells: string[];
  /** The words of the commands that draw a line over the whole row. */
  line: string;
  /** The space that the row above gets below it. */
  space: string;
  /** Lines over some columns, counted from 0. Any of them puts `line` out of force. */
  parts: { from: number; to: number; space: string }[];
  /** Whether a negative space draws it up over what is above. */
  isDrawnUp: boolean;
}

const line = '\\\\(hline|hhline|hdashline|cline\\s*\\{([^{}]*)\\})';
const spacedLine = new RegExp(`\\s*(?:\\[([^[\\]]*)\\]\\s*)?${line}`, 'y');
const bareSpace = /\s*\*?\[\s*([+-]?\s*(?:\d+\.?\d*|\.\d+)\s*(?:ex|pt|em|px|cm|mm|in|\\baselineskip))\s*\]?/y;
const lines = new RegExp(line, 'g');

function readRow(piece: string): Row {
  const words: string[] = [];
  const spaces: string[] = [];
  const parts: Row['parts'] = [];
  let isDrawnUp = false;
  const addSpace = (length: string) => {
    const isNegative = length.trimStart().startsWith('-');
    const space = isNegative ? '' : length.replace(/[+\s]/g, '').replace('\\baselineskip', 'em');
    isDrawnUp ||= isNegative;
    if (space) spaces.push(space);
    return space;
  };
  const addLine = (command: string, columns: string | undefined, length = '') => {
    const space = addSpace(length);
    if (columns === undefined) words.push(command);
    else {
      const [from, to = 0] = columns
        .replace(/[^\d-]/g, '')
        .split('-')
        .map(Number);
      parts.push({ from: Math.max(from, 1) - 1, to: to - 1, space });
    }
  };
  // A length in brackets belongs to the end of the row before, so it counts at the beginning only: `gap [5mm]` is text.
  let start = 0;
  for (;;) {
    spacedLine.lastIndex = bareSpace.lastIndex = start;
    const found = spacedLine.exec(piece);
    const length = found ? null : bareSpace.exec(piece);
    if (found) addLine(found[2], found[3], found[1]);
    else if (length) addSpace(length[1]);
    else break;
    start = (found ? spacedLine : bareSpace).lastIndex;
  }
  const text = piece
    .slice(start)
    .replace(lines, (_found, command, columns) => {
      addLine(command, columns);
      return '';
    })
    .trim();
  return { cells: text ? splitOutsideGroups(text, '&') : [], line: words.join(' '), space: spaces[0] ?? '', parts, isDrawnUp };
}

/** Cuts a table's body into rows. The last one has no cells when the row before it ends with `\\`. */
export function readRows(body: string): Row[] {
  const rows: Row[] = [];
  for (const row of splitOutsideGroups(body, '\\\\').map(readRow)) {
    const above = rows.at(-1);
    if (!row.isDrawnUp || !above || above.cells.length > 0) rows.push(row);
    else {
      // Statistics programs write `\\hline \\\\[-1.8ex]`: an empty row that the next one covers, so that only its lines are seen.
      row.line = [above.line, row.line].filter(Boolean).join(' ');
      row.parts.unshift(...above.parts);
      row.space ||= above.space;
      rows[rows.length - 1] = row;
    }
  }
  return rows;
}

/** What stands above a row in one of its columns; below the last row stands nothing. */
export function aboveRow(row: Row | undefined, column: number): { line: string; space: string } {
  if (!row?.parts.length) return { line: row?.line ?? '', space: row?.space ?? '' };
  const part = row.parts.findLast(({ from, to }) => from <= column && column <= to);
  return { line: part ? 'hline' : '', space: part?.space ?? '' };
}
