import { arrayTex, columnEdges } from './arrays';
import type { Rule } from './geometry';
import { around, height, middle } from './geometry';
import { closes, group, type Ink, opens, type Piece, type Read, within } from './piece';
import { rowsOf } from './rows';

const matrices: Record<string, string> = { '()': 'pmatrix', '[]': 'bmatrix', '||': 'vmatrix', '\\|\\|': 'Vmatrix', '\\{\\}': 'Bmatrix' };
const isBar = (piece: Piece) => piece.tall === true && (piece.tex === '|' || piece.tex === '\\|');

/** Tall brackets and what they hold: a matrix when that has several rows, else a part between \left and \right. */
export function readBrackets(ink: Ink, read: Read): Ink {
  let { pieces, rules } = ink;
  for (;;) {
    const pair = innermostPair(pieces, rules);
    if (!pair) return { pieces, rules };
    const { open, close, inner } = pair;
    const right = close?.left ?? Math.max(open.right, ...inner.map((piece) => piece.right)) + 1;
    const held = rules.filter(
      (rule) => rule.left > open.left && rule.right < right + 1 && middle(rule) > open.top && middle(rule) < open.bottom,
    );
    const tex = bracketTex(open, close, { pieces: inner, rules: held }, read);
    const used = new Set([open, close, ...inner]);
    pieces = pieces.filter((piece) => !used.has(piece));
    rules = rules.filter((rule) => !held.includes(rule));
    // Scripts of the closing bracket stand at its height, so the group keeps the bracket's box.
    pieces.push(group(tex, [around([open, ...(close ? [close] : []), ...inner])], open.size, { top: open.top, bottom: open.bottom }));
  }
}

interface Pair {
  open: Piece;
  close?: Piece;
  inner: Piece[];
}

function innermostPair(pieces: Piece[], rules: readonly Rule[]): Pair | undefined {
  const order = pieces.filter((piece) => piece.tall && (opens(piece) || closes(piece) || isBar(piece))).sort((a, b) => a.left - b.left);
  const level = (a: Piece, b: Piece) => Math.abs(middle(a) - middle(b)) < 0.25 * Math.min(height(a), height(b));
  const held = (open: Piece, close?: Piece) =>
    pieces.filter((piece) => {
      if (
        piece === open ||
        piece === close ||
        piece.left < open.right - 0.3 * open.size ||
        (close && piece.right > close.left + 0.3 * open.size)
      )
        return false;
      if (middle(piece) > open.top && middle(piece) < open.bottom) return true;
      // The limits of a sum may stand lower than the bracket around it; the other part of a fraction lies behind a bar.
      const far = Math.max(open.top - piece.bottom, piece.top - open.bottom) > 0.5 * open.size;
      return (
        close !== undefined &&
        !far &&
        !rules.some((rule) => within(piece, rule) && (middle(rule) - middle(piece)) * (middle(rule) - middle(open)) < 0)
      );
    });
  for (let i = order.length - 1; i >= 0; i--) {
    const open = order[i];
    if (!opens(open)) continue;
    const close = order.slice(i + 1).find((piece) => (closes(piece) || opens(piece)) && level(open, piece));
    if (close && closes(close)) return { open, close, inner: held(open, close) };
    // A lone brace holds all that follows at its height: the cases of a function.
    if (open.tex === '\\{') return { open, inner: held(open) };
  }
  for (let i = 0; i < order.length; i++) {
    const open = order[i];
    if (!isBar(open)) continue;
    const close = order
      .slice(i + 1)
      .find((piece) => piece.tex === open.tex && level(open, piece) && Math.abs(height(piece) - height(open)) < 1);
    if (close) return { open, close, inner: held(open, close) };
  }
  return undefined;
}

function bracketTex(open: Piece, close: Piece | undefined, ink: Ink, read: Read): string {
  const rows = height(open) > 1.7 * open.size ? rowsOf(ink.pieces, ink.rules) : [];
  const environment = close ? matrices[open.tex + close.tex] : open.tex === '\\{' ? 'cases' : undefined;
  if (rows.length > 1) {
    if (open.tex === '(' && close && columnEdges(rows).length === 0 && isBinomial(rows.map((row) => row.members))) {
      const [above, below] = rows.map((row) => read({ pieces: row.members, rules: row.rules }));
      return `\\binom{${above}}{${below}}`;
    }
    if (environment) return arrayTex(rows, environment, read);
    return `\\left${open.tex} ${arrayTex(rows, 'matrix', read)}\\right${close?.tex ?? '.'} `;
  }
  return `\\left${open.tex} ${read(ink)}\\right${close?.tex ?? '.'} `;
}

/** A binomial's two parts stand closer together than the rows of a matrix. */
function isBinomial(rows: Piece[][]): boolean {
  if (rows.length !== 2) return false;
  const [above, below] = rows.map((row) => ({
    ...around(row),
    size: Math.max(...row.map((piece) => piece.size)),
    baseline: Math.max(...row.map((piece) => piece.baseline)),
  }));
  if (!above || !below) return false;
  const apart = below.baseline - above.baseline;
  return Math.abs((above.left + above.right) / 2 - (below.left + below.right) / 2) < 0.3 * above.size && apart > 1.25 * above.size
    ? apart > 1.32 * above.size && apart < 1.6 * above.size
    : apart < 1.15 * above.size;
}
