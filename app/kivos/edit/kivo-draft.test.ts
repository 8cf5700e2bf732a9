import { expect, test } from 'vitest';
import { canSave, contentOf, draftOf, formatOf, isTextOnly, type KivoDraft, typeLatex, typeText } from './kivo-draft';

const toText = (latex: string) => latex && `$${latex}$`;
const formula = draftOf({ id: 'k', text: '$x$', latex: 'x' });
const empty = draftOf();

test.each`
  does                                | before     | draft                                              | text         | latex   | saves
  ${'nothing'}                        | ${formula} | ${formula}                                         | ${'$x$'}     | ${'x'}  | ${false}
  ${'types LaTeX'}                    | ${formula} | ${typeLatex('xy', toText)}                         | ${'$xy$'}    | ${'xy'} | ${true}
  ${'types text, which has no LaTeX'} | ${formula} | ${typeText(formula, 'Let $x$')}                    | ${'Let $x$'} | ${''}   | ${true}
  ${'goes back to LaTeX'}             | ${formula} | ${typeLatex(typeText(formula, 'a').latex, toText)} | ${'$x$'}     | ${'x'}  | ${false}
  ${'deletes everything'}             | ${formula} | ${typeText(formula, '')}                           | ${''}        | ${''}   | ${false}
  ${'types spaces'}                   | ${empty}   | ${typeText(empty, '  ')}                           | ${'  '}      | ${''}   | ${false}
`(
  'whoever $does saves what stands there',
  ({ before, draft, text, latex, saves }: { before: KivoDraft; draft: KivoDraft; text: string; latex: string; saves: boolean }) => {
    expect(contentOf(draft)).toEqual({ text, latex });
    expect(canSave(draft, before)).toBe(saves);
  },
);

test.each`
  text                      | latex  | format     | textOnly
  ${'$x$'}                  | ${'x'} | ${'latex'} | ${false}
  ${'words'}                | ${''}  | ${'text'}  | ${true}
  ${'\\begin{tabular}{c}x'} | ${'x'} | ${'text'}  | ${false}
`('$text begins as $format', ({ text, latex, format, textOnly }) => {
  const kivo = { id: 'k', text, latex };
  expect([formatOf(kivo), isTextOnly(kivo)]).toEqual([format, textOnly]);
});
