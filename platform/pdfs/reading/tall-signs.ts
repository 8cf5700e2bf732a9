import { height } from '../../formulas/geometry';
import { bigOperators } from '../../formulas/symbols';
import type { Glyph } from './glyphs';

export const brackets = /^(\\?[[\](){}|]|\\[lr](floor|ceil|angle)|\\surd)$/;
const REACH = 6;

/**
 * Office programs take a bracket or sum that is too small from a larger size of the font. Here it has the size of the letters
 * beside it again, and is tall.
 */
export function settleTallSigns(glyphs: readonly Glyph[]): Glyph[] {
  const grows = (glyph: Glyph) => glyph.font.alphabet === 'text' && (brackets.test(glyph.tex) || bigOperators.has(glyph.tex));
  return glyphs.map((glyph, i) => {
    if (!grows(glyph)) return glyph;
    const beside = glyphs
      .slice(Math.max(0, i - REACH), i + REACH + 1)
      .filter((other) => !grows(other) && other.bottom > glyph.top && other.top < glyph.bottom);
    const size = Math.max(0, ...beside.map((other) => other.size));
    if (!size || glyph.size < 1.05 * size) return glyph;
    return { ...glyph, size, tall: glyph.takesLimits || height(glyph) > 1.25 * size };
  });
}
