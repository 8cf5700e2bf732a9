import type { Glyph } from '../glyphs';

/** Listings lower their stars to the height of the other signs of code, by less than this in parts of their size. They stay in their line. */
const MOST = 0.3;

export function liftStars(glyphs: readonly Glyph[]): Glyph[] {
  let line: Glyph | undefined;
  return glyphs.map((glyph) => {
    if (!glyph.font.mono) return glyph;
    const isStar = glyph.text === '*' || glyph.text === '∗';
    const isLowered = isStar && line && Math.abs(glyph.baseline - line.baseline) < MOST * glyph.size;
    if (!isStar) line = glyph;
    return isLowered && line ? { ...glyph, baseline: line.baseline } : glyph;
  });
}
