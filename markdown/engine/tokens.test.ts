import { expect, test } from 'vitest';
import { Token } from './framework';
import { applyAttrToMathml, attrSetToBegin, isMathInText } from './tokens';

test('a new attribute goes first, a known one keeps its place', () => {
  const attrs = attrSetToBegin(
    [
      ['class', 'a'],
      ['number', '1'],
    ],
    'id',
    'x',
  );
  expect(attrSetToBegin(attrs, 'number', '2')).toEqual([
    ['id', 'x'],
    ['class', 'a'],
    ['number', '2'],
  ]);
  expect(attrSetToBegin(null, 'id', 'x')).toEqual([['id', 'x']]);
});

test.each`
  types                                     | inText
  ${'text inline_math text'}                | ${true}
  ${'inline_math em_close textbf'}          | ${true}
  ${'strong_open inline_math strong_close'} | ${false}
  ${'hardbreak inline_math hardbreak'}      | ${false}
`('a formula in running text: $types', ({ types, inText }) => {
  const tokens = types.split(' ').map((type: string) => new Token(type, '', 0));
  const index = tokens.findIndex(({ type }: Token) => type === 'inline_math');
  expect(isMathInText(tokens, index, { forDocx: true })).toBe(inText);
  expect(isMathInText(tokens, index, {})).toBe(false);
});

test('only the two MathML elements are marked', () => {
  const html = '<mathml>a</mathml><mathmlword style="b">c</mathmlword><mathmlx>';
  expect(applyAttrToMathml(html, 'd="e"', { forDocx: true })).toBe(
    '<mathml d="e">a</mathml><mathmlword d="e" style="b">c</mathmlword><mathmlx>',
  );
});
