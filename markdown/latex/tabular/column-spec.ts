import { findEndMarker } from '../../engine/scan/braces';
import { type CellLook, type LineLook, widthStyle } from './cell-style';

export type Column = Required<CellLook>;

interface Specification {
  columns: Column[];
  /** The marks before, between and behind the columns: one more than there are columns. */
  gaps: string[];
}

const textColumns: Record<string, Column> = {
  l: { align: 'left', vertical: 'middle', width: 'width: auto; ' },
  c: { align: 'center', vertical: 'middle', width: 'width: auto; ' },
  r: { align: 'right', vertical: 'middle', width: 'width: auto; ' },
  S: { align: 'decimal', vertical: 'middle', width: 'width: auto; ' },
};
const paragraphColumns: Record<string, Column['vertical']> = { p: 'top', m: 'middle', b: 'bottom' };

/** Reads a column specification such as `|l|c:p{3cm}|`. */
function readSpecification(specification: string): Specification {
  // Options such as those of S[table-format=2.3] say how numbers are written, not which columns there are.
  const text = specification.replace(/\s/g, '').replace(/(?<=[a-zA-Z])\[[^[\]]*\]/g, '');
  const columns: Column[] = [];
  const gaps = [''];
  const add = (column: Column) => {
    columns.push(column);
    gaps.push('');
  };
  for (let pos = 0; pos < text.length; pos++) {
    const letter = text[pos];
    const { res: closes = false, content = '', endPos = pos } = text[pos + 1] === '{' ? findEndMarker(text, pos + 1) : {};
    if (letter === '|' || letter === ':') gaps[gaps.length - 1] += letter;
    else if (Object.hasOwn(textColumns, letter)) add(textColumns[letter]);
    else if (Object.hasOwn(paragraphColumns, letter)) {
      add({ align: 'left', vertical: paragraphColumns[letter], width: widthStyle((closes && content) || 'auto') });
      pos = endPos;
    }
    // What stands in the group of `>` or `@` describes no columns. That of `*{3}{r}` does, behind the count.
    else pos = endPos;
    if (letter === '*' && text[pos + 1] === '{') pos++;
  }
  return { columns, gaps };
}

export const getColumnAlign = (specification: string): Column['align'][] =>
  readSpecification(specification).columns.map(({ align }) => align);

/** How each column of a table looks. Those that the specification doesn't declare are centred. */
export function getVerticallyColumnAlign(specification: string, count: number): Column[] {
  const { columns } = readSpecification(specification);
  return Array.from({ length: count }, (_, i) => columns[i] ?? textColumns.c);
}

const lineLook = (marks: string): LineLook => (marks.length > 1 ? 'double' : marks === ':' ? 'dashed' : marks && 'solid') || 'none';

/** The vertical lines: at the left edge, between the columns, and last at the right edge of the table. */
export function getColumnLines(specification: string, count = 0): LineLook[] {
  const { gaps } = readSpecification(specification);
  const lines = new Array<LineLook>(Math.max(count, gaps.length)).fill('none');
  const last = gaps.pop() as string;
  gaps.forEach((marks, i) => {
    lines[i] = lineLook(marks);
  });
  lines[lines.length - 1] = last && lineLook(last);
  return lines;
}
