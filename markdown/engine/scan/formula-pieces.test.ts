import { expect, test } from 'vitest';
import { canonicalMath, canonicalMathPositions } from './formula-pieces';

test.each`
  formula               | pieces
  ${'\\frac{a}{b}'}     | ${['\\frac', '{', 'a', '}', '{', 'b', '}']}
  ${'ab 1.5,2\\,\\\\x'} | ${['ab', '1.5,2', '\\,', '\\\\', 'x']}
  ${'x  y'}             | ${['x', ' ', 'y']}
  ${'a '}               | ${['a', '']}
  ${'𝔸\\'}              | ${['𝔸', '\\ ']}
  ${'  '}               | ${[]}
`('canonicalMath: $formula', ({ formula, pieces }) => {
  expect(canonicalMath(formula)).toEqual(pieces);
  expect(canonicalMathPositions(formula).map((piece) => piece.content)).toEqual(pieces);
});

test.each`
  formula               | context
  ${'\\frac{a}{b}'}     | ${'\\frac { of \\frac|a of \\frac|} { b }'}
  ${'\\alpha x'}        | ${'\\alpha x'}
  ${'{\\bf a^{2} b} c'} | ${'{ \\bf a in \\bf|^ in \\bf|{ in \\bf|2 in \\bf|} in \\bf|b in \\bf|} c'}
  ${'\\Bbb R x'}        | ${'\\Bbb R in \\Bbb|x'}
  ${'\\Bbb{R}x'}        | ${'\\Bbb { of \\Bbb in \\Bbb|R of \\Bbb in \\Bbb|} x'}
  ${'\\text{ab {c}}+1'} | ${'\\text{ab {c}} + 1'}
`('canonicalMathPositions: $formula', ({ formula, context }) => {
  const shown = canonicalMathPositions(formula).map(({ content, parentCommand, fontControl }) => {
    const notes = (parentCommand && ` of ${parentCommand}`) + (fontControl ? ` in ${fontControl.command}` : '');
    return notes ? `${content}${notes}|` : `${content} `;
  });
  expect(shown.join('').trim().replace(/\|$/, '')).toBe(context);
});

test('each piece knows its place', () => {
  const formula = '\\sqrt {x_1}  + \\text{a b}';
  for (const { contentSlice, positions } of canonicalMathPositions(formula)) {
    expect(formula.slice(positions.start, positions.end)).toBe(contentSlice);
  }
});
