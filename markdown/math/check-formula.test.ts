import { expect, test } from 'vitest';
import { checkFormula } from './check-formula';

test.each`
  text                                  | becomes
  ${'$a\n+b$\n$$c\n=d$$'}               | ${'$a+b$\n$$c=d$$'}
  ${'\\[\\alpha\nx\\]'}                 | ${'\\[\\alpha x\\]'}
  ${'\\(a\\\\\n[b]\\)'}                 | ${'\\(a\\\\ [b]\\)'}
  ${'$a % why\nb \\% c\n+d$'}           | ${'$a % why\nb \\% c+d$'}
  ${'\\begin{align}a\n&=b\\end{align}'} | ${'\\begin{align}a&=b\\end{align}'}
  ${'\\begin{itemize}\n\\item $a\n+b$'} | ${'\\begin{itemize}\n\\item $a+b$'}
  ${'\\eqref{x}\n\\[a\nb $c\nd$'}       | ${'\\eqref{x}\n\\[a\nb $c\nd$'}
  ${'a\n\\'}                            | ${'a\n\\'}
`('$text', ({ text, becomes }) => expect(checkFormula(text)).toBe(becomes));
