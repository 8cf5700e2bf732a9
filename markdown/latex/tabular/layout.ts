import type { Cell } from './cells';

/** The widest a spanning cell makes a table; browsers go no further either. Cells that are written always count. */
const widestSpan = 1000;

const span = ({ columns }: Cell) => Math.max(columns ?? 1, 1);

export function countColumns(rows: Cell[][]): number {
  let count = 0;
  for (const cells of rows) {
    const spanned = cells.reduce((sum, cell) => sum + span(cell), 0);
    count = Math.max(count, cells.length, Math.min(spanned, widestSpan));
  }
  return count;
}

/** Gives every cell its columns. Where there are too few, the spans give way rather than the cells behind them. */
export function placeCells(rows: Cell[][], count: number): void {
  for (const cells of rows) {
    let next = 0;
    cells.forEach((cell, i) => {
      cell.first = next;
      next += Math.min(span(cell), count - next - (cells.length - 1 - i));
      cell.last = next - 1;
    });
  }
}

const isBlank = ({ content }: Cell) => !content;

/**
 * Ends cells that reach over several rows above the next text in their columns. One row too many is counted easily, and the
 * text under it would be gone.
 */
export function shortenRowSpans(rows: Cell[][], count: number): void {
  const textBelow = new Array<number>(count).fill(Number.POSITIVE_INFINITY);
  for (let row = rows.length - 1; row >= 0; row--) {
    for (const cell of rows[row]) {
      if (!cell.rows) continue;
      for (let column = cell.first; column <= cell.last; column++)
        if (textBelow[column] < row + cell.rows) cell.rows = textBelow[column] - row;
    }
    for (const cell of rows[row]) if (!isBlank(cell)) textBelow.fill(row, cell.first, cell.last + 1);
  }
}
