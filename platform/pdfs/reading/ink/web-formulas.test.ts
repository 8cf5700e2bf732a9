import { expect, test } from 'vitest';
import { printedText } from '../../testing/printed-text';
import { asLargeAsWords } from './web-formulas';

test.each`
  title   | formula | because
  ${''}   | ${12}   | ${'pages with fonts for formulas print them larger'}
  ${''}   | ${13.5} | ${'formulas have to match the small letters of words, which some fonts have large'}
  ${'On'} | ${12}   | ${'a title tells nothing about the words below it'}
`('formulas of $formula points are as large as words of ten: $because', ({ title, formula }) => {
  const large = printedText(title).glyphs.map((glyph) => ({ ...glyph, size: 30 }));
  const drawn = printedText('x').glyphs.map((glyph) => ({ ...glyph, size: formula, drawn: true }));
  const signs = asLargeAsWords([...large, ...printedText('a few words').glyphs, ...drawn]);
  expect(signs.at(-1)?.size).toBeCloseTo(10);
});
