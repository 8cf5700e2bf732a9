import { around, type Box, gapX, gapY, height, median, type Rule, width } from '../../formulas/geometry';
import type { Glyph } from './glyphs';
import { GUTTER } from './proportions';

interface Piece extends Box {
  size: number;
  glyphs: Glyph[];
}

/** A formula that takes so much of the page is wider than a column. */
const LEAST_SHARE = 0.55;
/** Limits, and the parts of a fraction, stand no further from their sign, in parts of its size. */
const STACKED = 0.5;

/**
 * Sums, fractions and tall brackets part a formula into many pieces. One that stands across the columns becomes whole here: else each
 * column would take the pieces on its side.
 */
export function withWideFormulas<T extends Piece>(pieces: readonly T[], rules: readonly Rule[]): T[] {
  const page = around(pieces);
  const signs = pieces.flatMap(({ glyphs }) => glyphs.filter((glyph) => glyph.tall && height(glyph) > 1.1 * glyph.size));
  const bars = rules.filter((rule) => !rule.upright && width(rule) < 0.5 * width(page));
  const usual = median(pieces.map((piece) => piece.size));
  let groups: T[][] = pieces.map((piece) => [piece]);
  for (const { joint, size, isPart } of [
    // Lines of text stand as close, but limits are small, and nothing is wider than the bar of its fraction.
    ...signs.map((sign) => ({ joint: sign, size: sign.size, isPart: (piece: T) => piece.size < 0.86 * sign.size })),
    ...bars.map((bar) => ({ joint: bar, size: usual, isPart: (piece: T) => width(piece) < width(bar) + 2 })),
  ]) {
    const isBeside = (piece: T) => gapY(piece, joint) < 0 && gapX(piece, joint) < GUTTER * size;
    const isStacked = (piece: T) => gapX(piece, joint) < 0 && gapY(piece, joint) < STACKED * size && isPart(piece);
    const held = groups.filter((group) => group.some((piece) => isBeside(piece) || isStacked(piece)));
    groups = [...groups.filter((group) => !held.includes(group)), held.flat()];
  }
  const wide = groups.filter((group) => group.length > 1 && width(around(group)) > LEAST_SHARE * width(page));
  if (!wide.length) return [...pieces];
  const joined = wide.map(
    (group): T => ({
      ...group[0],
      ...around(group),
      size: Math.max(...group.map((piece) => piece.size)),
      glyphs: group.flatMap(({ glyphs }) => glyphs),
    }),
  );
  return [...pieces.filter((piece) => !wide.some((group) => group.includes(piece))), ...joined];
}
