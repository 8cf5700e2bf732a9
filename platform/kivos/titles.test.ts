import { expect, test } from 'vitest';
import { titleOf } from './titles';

test.each`
  text                                                                                                                         | latex  | title
  ${'$$\nE=mc^2\n$$\n\nis the energy of a body.'}                                                                              | ${''}  | ${'is the energy of a body.'}
  ${'\\[\\frac{a}{b}\\]\n\nThis is a fraction.'}                                                                               | ${''}  | ${'This is a fraction.'}
  ${'$$\nx+y=3\n$$\n\n$$\nx-y=1\n$$'}                                                                                          | ${''}  | ${'x+y=3'}
  ${'$x$'}                                                                                                                     | ${'x'} | ${'x'}
  ${'The slope is $\\frac{3}{4}$.'}                                                                                            | ${''}  | ${'The slope is $\\frac{3}{4}$.'}
  ${'\\begin{tabular}{|l|}\n\\hline Year \\\\\n\\end{tabular}'}                                                                | ${''}  | ${'Year'}
  ${'\\begin{tabular}{|l|l|}\n\\hline\n\\multicolumn{2}{|c|}{Results of 2020} \\\\\n\\cline{1-2}\nA & B \\\\\n\\end{tabular}'} | ${''}  | ${'Results of 2020'}
  ${'$$\n$$'}                                                                                                                  | ${''}  | ${expect.stringMatching(/^Kivo 2026-/)}
  ${`\\[\n${'x+'.repeat(4000)}y\n\\]`}                                                                                         | ${''}  | ${`${'x+'.repeat(30)}…`}
`('$text is called $title', ({ text, latex, title }) => {
  expect(titleOf({ text, latex, created_at: '2026-05-06T10:00:00Z' })).toEqual(title);
});

test('a megabyte of open formulas gets its title at once', { timeout: 1000 }, () => {
  expect(titleOf({ text: '\\['.repeat(500_000), latex: '', created_at: '' })).toBe(`${'\\['.repeat(30)}…`);
});
