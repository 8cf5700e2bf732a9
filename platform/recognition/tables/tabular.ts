import { type Box, centre, height, middle } from '../../formulas/geometry';
import { withNextLine } from '../text/lines';
import { joinPassages, type Passage } from '../text/passage';
import type { Frame, FrameCell } from './frame';

export interface ReadCell extends FrameCell {
  /** One passage for each line of text in it. */
  lines: { passage: Passage; box: Box }[];
}

/** Where the text of a column stands, judged by all lines in it. */
function alignmentOf(cells: readonly ReadCell[]): string {
  const boxes = cells.filter(({ columns }) => columns === 1).flatMap((cell) => cell.lines.map(({ box }) => ({ cell, text: box })));
  const spread = (places: number[]) => Math.max(...places) - Math.min(...places);
  const spreads = {
    l: spread(boxes.map(({ cell, text }) => text.left - cell.left)),
    c: spread(boxes.map(({ cell, text }) => centre(text) - centre(cell))),
    r: spread(boxes.map(({ cell, text }) => cell.right - text.right)),
  };
  // Texts of one width stand alike whichever way: then the gaps tell.
  const [first] = boxes;
  const isEven = first && Math.abs(first.text.left - first.cell.left - (first.cell.right - first.text.right)) < 8;
  if (isEven && Math.max(...Object.values(spreads)) < 4) return 'c';
  return (['l', 'c', 'r'] as const).reduce((a, b) => (spreads[b] < spreads[a] ? b : a));
}

/** Cells without a line between them: where all of a row hold the same number of lines, at the same heights, each is a row of its own. */
function partedRows(row: readonly ReadCell[]): ReadCell[][] {
  const [first] = row;
  const isLevel = (_: unknown, i: number) => {
    const middles = row.map(({ lines }) => middle(lines[i].box));
    return Math.max(...middles) - Math.min(...middles) < 0.6 * height(first.lines[i].box);
  };
  const canPart = row.length > 1 && row.every(({ lines, rows }) => rows === 1 && lines.length === first.lines.length);
  if (!canPart || !first.lines.length || !first.lines.every(isLevel)) return [[...row]];
  return first.lines.map((_, i) => row.map((cell) => ({ ...cell, lines: [cell.lines[i]] })));
}

const textOf = ({ lines }: ReadCell) =>
  joinPassages(
    lines.map(({ passage }) => passage),
    ([first = '', ...others]) => others.reduce(withNextLine, first),
  ).text.replace(/(?<!\\)[&%#]/g, '\\$&');

function sourceOf(cell: ReadCell): string {
  const text = cell.rows > 1 ? `\\multirow{${cell.rows}}{*}{${textOf(cell)}}` : textOf(cell);
  return cell.columns > 1 ? `\\multicolumn{${cell.columns}}{|c|}{${text}}` : text;
}

/** The lines under a row: all the way, or only under the cells that end there. */
function linesBelow(cells: readonly ReadCell[], row: number, columns: number): string {
  const ending = cells.filter((cell) => cell.row + cell.rows - 1 === row);
  const covered = ending.reduce((sum, cell) => sum + cell.columns, 0);
  if (covered === columns) return '\\hline';
  return ending.map((cell) => `\\cline{${cell.column + 1}-${cell.column + cell.columns}}`).join(' ');
}

/** The cells that begin in a row. Under one of several rows stands an empty one, beside one of several columns none. */
function rowSource(cells: readonly ReadCell[], columns: number): string {
  const sources: string[] = [];
  for (let column = 0; column < columns; ) {
    const cell = cells.find((one) => one.column === column);
    sources.push(cell ? sourceOf(cell) : '');
    column += cell?.columns ?? 1;
  }
  return `${sources.join(' & ')} \\\\`;
}

/** The LaTeX of a table with lines round it. */
export function tabularOf(cells: readonly ReadCell[], { columns, rows }: Frame): string {
  const alignments = Array.from({ length: columns }, (_, column) => alignmentOf(cells.filter((cell) => cell.column === column)));
  const lines = Array.from({ length: rows }, (_, row) => {
    const parts = partedRows(cells.filter((cell) => cell.row === row));
    return [...parts.map((part) => rowSource(part, columns)), linesBelow(cells, row, columns)].join('\n');
  });
  return `\\begin{tabular}{|${alignments.join('|')}|}\n\\hline\n${lines.join('\n')}\n\\end{tabular}`;
}
