import { readGroups } from '../text/groups';
import { getSubTabular } from '../text/nested-tables';
import { getMathTableContent } from '../text/placeholders';

export interface Cell {
  content: string;
  /** Set when the cell holds a table; the tables around that one. */
  parents?: string[];
  /** As \multicolumn gives them. */
  columns?: number;
  specification?: string;
  /** As \multirow gives them. */
  rows?: number;
  position?: string;
  width?: string;
  /** Its place in the table, found when all cells are read. */
  first: number;
  last: number;
}

const multiColumn = /\\multicolumn(?![a-zA-Z])/;
const multiRow = /\\multirow(?![a-zA-Z])\s*(?:\[([^[\]]*)\]\s*)?/;

/** Takes a command with its two groups out of a cell. */
function takeCommand(text: string, command: RegExp): { rest: string; option?: string; groups: string[] } | undefined {
  const match = command.exec(text);
  const found = match && readGroups(text, match.index + match[0].length, 2);
  return found ? { rest: text.slice(0, match.index) + text.slice(found.end), option: match[1], groups: found.groups } : undefined;
}

const positive = (text: string) => Math.max(Number.parseInt(text, 10) || 0, 0);

/** Reads a cell with what spreads it over several columns or rows. */
export function readCell(source: string): Cell {
  const cell: Cell = { content: source.replaceAll('\n', ' '), first: 0, last: 0 };
  if (source.includes('\\multi')) {
    const column = takeCommand(cell.content, multiColumn);
    if (column) Object.assign(cell, { content: column.rest, columns: positive(column.groups[0]), specification: column.groups[1] });
    const row = takeCommand(cell.content, multiRow);
    if (row) {
      const [rows, width] = row.groups;
      Object.assign(cell, { content: row.rest, rows: positive(rows), position: row.option ?? '', width: width.trim() });
    }
  }
  cell.content = getMathTableContent(cell.content);
  return Object.assign(cell, getSubTabular(cell.content));
}
