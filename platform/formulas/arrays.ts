import { centre } from './geometry';
import type { Piece, Read } from './piece';
import type { Row } from './rows';
import { relations } from './symbols';

/** Wider than the room around a relation, in letters. */
const COLUMN_GAP = 0.5;

/** Columns are parted by strips of the paper that no row has ink in. */
export function columnEdges(rows: readonly Row<Piece>[]): number[] {
  const size = Math.max(...rows.map((row) => row.size));
  const ink = rows.flatMap((row) => row.members).sort((a, b) => a.start - b.start);
  const edges: number[] = [];
  let end = Number.POSITIVE_INFINITY;
  for (const piece of ink) {
    if (piece.start - end > COLUMN_GAP * size) edges.push((piece.start + end) / 2);
    end = Number.isFinite(end) ? Math.max(end, piece.end) : piece.end;
  }
  return edges;
}

const cell = (row: Row<Piece>, from: number, to: number, read: Read) =>
  read({
    pieces: row.members.filter((piece) => centre(piece) > from && centre(piece) <= to),
    rules: row.rules.filter((rule) => centre(rule) > from && centre(rule) <= to),
  });

export function arrayTex(rows: readonly Row<Piece>[], environment: string, read: Read): string {
  const edges = [Number.NEGATIVE_INFINITY, ...columnEdges(rows), Number.POSITIVE_INFINITY];
  const lines = rows.map((row) =>
    edges
      .slice(1)
      .map((to, i) => cell(row, edges[i], to, read))
      .join(' & '),
  );
  return `\\begin{${environment}}${lines.join(' \\\\ ')}\\end{${environment}}`;
}

/** Rows of a display: parted at the relation that stands in one line under the others, when there is one. */
export function alignedTex(rows: readonly Row<Piece>[], read: Read): string {
  const relationsOf = (row: Row<Piece>) => row.members.filter((piece) => relations.has(piece.tex.trim()) && piece.size > 0.9 * row.size);
  const places = relationsOf(rows[0]).map((piece) => piece.start);
  const shared = places
    .map((place) => ({
      place,
      count: rows.filter((row) => relationsOf(row).some((piece) => Math.abs(piece.start - place) < 0.12 * row.size)).length,
    }))
    .sort((a, b) => b.count - a.count)[0];
  if (!shared || shared.count < Math.min(2, rows.length)) {
    const lines = rows.map((row) => read({ pieces: row.members, rules: row.rules }));
    return `\\begin{gathered}${lines.join(' \\\\ ')}\\end{gathered}`;
  }
  const edge = shared.place - 0.05 * rows[0].size;
  // A row without a relation there continues the right side of the row above.
  const lines = rows.map((row) => {
    const left = row.members.filter((piece) => piece.start < edge);
    const before = (rule: { right: number }) => rule.right < edge + 1;
    const right = { pieces: row.members.filter((piece) => piece.start >= edge), rules: row.rules.filter((rule) => !before(rule)) };
    return `${read({ pieces: left, rules: row.rules.filter(before) })} & ${read(right)}`;
  });
  return `\\begin{aligned}${lines.join(' \\\\ ')}\\end{aligned}`;
}
