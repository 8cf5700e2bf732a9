import { beforeEach, expect, test } from 'vitest';
import { typeset } from '../typeset/engine';
import { MathEngine } from '../typeset/facade';
import { MathMLVisitorWord, type WordOptions } from './word';

beforeEach(() => MathEngine.Reset());

function write(tex: string, options: WordOptions = {}): string {
  const metric = { em: 16, ex: 8, cwidth: 1200, lwidth: 100000, scale: 1 };
  const mathml = new MathMLVisitorWord({ aligned: true, ...options }).visitTree(typeset(tex, 'tex', { display: true, metric }).root);
  // Blanks between elements and the engine's notes to itself mean nothing to a word processor.
  return mathml
    .replace(/\n */g, '')
    .replace(/ data-mjx-[\w-]+="[^"]*"/g, '')
    .replace(/^<math[^>]*>|<\/math>$/g, '');
}

const x = '<mi>x</mi>';
test.each`
  tex                   | options                     | mathml
  ${'\\left(x\\right)'} | ${{}}                       | ${`<mfenced open="(" close=")" separators="|"><mrow>${x}</mrow></mfenced>`}
  ${'\\left.x\\right|'} | ${{ forDocx: true }}        | ${`<mfenced open="" branch_open="" close="|" branch_close="|" separators="|"><mrow>${x}</mrow></mfenced>`}
  ${'\\overline{x}'}    | ${{}}                       | ${`<mover accentunder="false"><mrow>${x}</mrow><mo>¯</mo></mover>`}
  ${'\\hat{x}'}         | ${{}}                       | ${`<mrow><mover accent="true" accentunder="false"><mrow>${x}</mrow><mo stretchy="false">^</mo></mover></mrow>`}
  ${'\\int_a x_1'}      | ${{}}                       | ${`<msub><mo>∫</mo><mi>a</mi></msub><mrow><mo>\u200a</mo></mrow><msub>${x}<mn>1</mn></msub>`}
  ${'\\text{a<b é}'}    | ${{}}                       | ${'<mtext>a&lt;b é</mtext>'}
  ${'\\text{é}'}        | ${{ unicodeConvert: true }} | ${'<mtext>&#xE9;</mtext>'}
`('$tex $options', ({ tex, options, mathml }) => expect(write(tex, options)).toBe(mathml));

test('rows of aligned equations become one cell with marks; matrices, numbered rows and Word documents keep theirs', () => {
  const aligned = '\\begin{aligned}a&=b\\end{aligned}';
  const cell = (content: string) => `<mrow><maligngroup/>${content}</mrow>`;
  expect(write(aligned)).toContain(`<mtr><mtd><mrow>${cell('<mi>a</mi>')}${cell('<mi></mi><mo>=</mo><mi>b</mi>')}</mrow></mtd></mtr>`);
  expect(write('\\begin{cases}a&b\\end{cases}')).toContain(
    '<maligngroup/><malignmark/><mrow><mi>a</mi><mo>\u2005\u2005\u2005\u2005</mo></mrow>',
  );
  const others = [write('\\begin{matrix}a&b\\end{matrix}'), write('\\begin{align}a&=b\\end{align}')];
  for (const kept of [write(aligned, { forDocx: true }), ...others]) expect(kept).not.toContain('malign');
});
