import { Font, Glyph, Path } from 'opentype.js/dist/opentype.mjs';
import { expect, test, vi } from 'vitest';
import { QuenloMarkdownModel } from '../model';
import { eFontType, FontMetrics } from '.';

/** A font whose every letter is as wide as a share of its height. */
function fontFile(width: number): ArrayBuffer {
  const glyph = (name: string, unicode?: number) => new Glyph({ name, unicode, advanceWidth: width * 1000, path: new Path() });
  const glyphs = [glyph('.notdef'), ...[...'ab 😀'].map((char) => glyph(`u${char.codePointAt(0)}`, char.codePointAt(0)))];
  return new Font({ familyName: 'T', styleName: 'R', unitsPerEm: 1000, ascender: 800, descender: -200, glyphs }).toArrayBuffer();
}

test('letters are measured one by one, in bold where it is bold', () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  const metrics = new FontMetrics();
  expect(metrics.getWidthInEx('a')).toBe(0);
  expect(warn).toHaveBeenCalledWith('[FontMetrics]=> No font or invalid ex value');
  metrics.loadFont({ font: fontFile(0.5), fontBold: fontFile(1) });
  expect([metrics.getWidth('a'), metrics.getWidth('a😀'), metrics.getWidth('a', eFontType.bold), metrics.getWidth('')]).toEqual([
    8, 16, 16, 0,
  ]);
  expect(metrics.getWidthInEx('a')).toBeCloseTo(8 / 8.296875);
  metrics.loadFont({ font: fontFile(0.5), fontWeight: 'bold' });
  expect(metrics.getWidth('a')).toBe(16);
  warn.mockRestore();
});

test('a text is as wide as its widest line and as high as its formulas', () => {
  const size = (text: string) =>
    QuenloMarkdownModel.markdownToHTMLWithSize(text, {}, { font: fontFile(0.5), fontBold: fontFile(1), ex: 8 }).size;
  expect(size('ab\n\n\\textbf{ab}\n\na')).toEqual({ widthEx: 4, heightEx: 0 });
  const formula = size('$x$');
  expect(formula.heightEx).toBeGreaterThan(0);
  expect(size('$x$ \\textbf{a$x$}\n\n$x$').widthEx).toBeCloseTo(2 * formula.widthEx + 3);
  expect(size('$x$\n\n$x$').heightEx).toBeCloseTo(2 * formula.heightEx);
});
