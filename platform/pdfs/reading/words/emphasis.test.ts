import { expect, test } from 'vitest';
import { type Face, type Span, withEmphasis, withoutEmphasis } from './emphasis';

const faces: Record<string, Face> = { b: '**', i: '*', bi: '***' };

/** "<b>bold</b> plain $formula$" as the parts of a line. */
const spansOf = (line: string): Span[] =>
  [...line.matchAll(/<(\w+)>(.*?)<\/\1>|\$.*?\$|[^$<\s]+|\s+/g)].map(([text, face, inside]) =>
    face ? { text: inside, face: faces[face] } : /^[\s$]/.test(text) ? { text } : { text, face: '' },
  );
const written = (...lines: string[]) => {
  const spans = lines.map(spansOf);
  const texts = spans.map((line) => line.map(({ text }) => text).join(''));
  return withEmphasis(texts, spans).join('|');
};

test.each`
  printed                                                                             | says
  ${'<b>Theorem</b> <b>2.1</b> (Euler). Text'}                                        | ${'**Theorem 2.1** (Euler). Text'}
  ${'<b>Proof.</b>We'}                                                                | ${'**Proof**.We'}
  ${'<i>Let</i> $x$ <i>be as in</i> (2.1) <i>or</i> (ii)<i>;</i> <i>then</i> $y=1$.'} | ${'*Let $x$ be as in (2.1) or (ii); then* $y=1$.'}
  ${'<i>rows (without it</i>) and more'}                                              | ${'*rows (without it)* and more'}
  ${'one <b>a</b> and <i>.</i> but <i>et al.</i> <b>12</b>'}                          | ${'one a and . but *et al.* **12**'}
  ${'<i>const</i> <i>char</i> <i>*</i> name'}                                         | ${'*const char* * name'}
  ${'<bi>Both</bi> <b>one</b><i>touches</i>'}                                         | ${'***Both*** **one**touches'}
`('$says', ({ printed, says }) => {
  expect(written(printed)).toBe(says);
});

test('one pair of marks goes over the ends of lines', () => {
  expect(written('We say <i>a long </i>', '<i>story</i> ', 'here')).toBe('We say *a long |story* |here');
});

test('those who search get the words alone, and formulas, listings and signs as they are', () => {
  const text = 'see **Theorem 2.1** (*Euler*): $a*b$, \\(f^*\\), 2 * 3 and \\*this\\*';
  expect(withoutEmphasis('\n\n[^12]: See *this*[^a], not $[^2]$')).toBe('\n\nSee this, not $[^2]$');
  expect(withoutEmphasis(text)).toBe('see Theorem 2.1 (Euler): $a*b$, \\(f^*\\), 2 * 3 and \\*this\\*');
});
