import { expect, test } from 'vitest';
import type { Token } from '../../engine/framework';
import type { MarkdownToHtmlOptions } from '../../engine/options';
import { buildParser } from '../../engine/pipeline';

/** What a line of text is made of: text as it stands, everything else as its type and content. */
function pieces(text: string, options: MarkdownToHtmlOptions = {}): string {
  const [inline] = buildParser(options).parseInline(text, {}) as Token[];
  return (inline.children ?? []).map(({ type, content }) => (type === 'text' ? content : `<${type} ${content}>`)).join('');
}

test.each`
  text                                                                      | shows
  ${'a $x$ b'}                                                              | ${'a <inline_math x> b'}
  ${'$ x$, $x $, $5 and $6'}                                                | ${'$ x$, $x $, $5 and $6'}
  ${'p$<$0.05, $\\sim$5, $x$2, $5-$6'}                                      | ${'p<inline_math <>0.05, <inline_math \\sim>5, $x$2, $5-$6'}
  ${'$$x$$'}                                                                | ${'<display_math x>'}
  ${'$$$x$$$'}                                                              | ${'$<display_math x>$'}
  ${'$a\\$b$ and $a\\\\$'}                                                  | ${'<inline_math a\\$b> and <inline_math a\\\\>'}
  ${'\\(x\\) \\[y\\]'}                                                      | ${'<inline_math x> <display_math y>'}
  ${'\\\\(x\\\\) \\\\[y\\\\]'}                                              | ${'<inline_math x> <display_math y>'}
  ${'\\(x and $y'}                                                          | ${'(x and $y'}
  ${'\\begin{equation}x\\end{equation}'}                                    | ${'<equation_math \\begin{equation}x\\end{equation}>'}
  ${'\\begin{align*}x\\end{align*}.'}                                       | ${'<equation_math_not_number \\begin{align*}x\\end{align*}>.'}
  ${'\\begin{split}x\\begin{split}y\\end{split}\\end {split}z\\end{split}'} | ${'<equation_math \\begin{split}x\\begin{split}y\\end{split}\\end {split}>z\\end{split}'}
  ${'\\begin{abstract}x\\end{abstract}'}                                    | ${'\\begin{abstract}x\\end{abstract}'}
  ${'\\begin{remark}x $y$\\end{remark}'}                                    | ${'\\begin{remark}x <inline_math y>\\end{remark}'}
  ${'<ascii>x^2</ascii> <ascii>y'}                                          | ${'<ascii_math x^2> <ascii>y'}
  ${'<math><mi>x</mi></math> or <math><mi>y</mi></math>'}                   | ${'<inline_mathML <math><mi>x</mi></math>> or <inline_mathML <math><mi>y</mi></math>>'}
  ${'<math display="block"><mi>x</mi></math>'}                              | ${'<display_mathML <math display="block"><mi>x</mi></math>>'}
  ${'<math><b>x</b></math>'}                                                | ${'<math><b>x</b></math>'}
  ${'a \\usepackage [top = 1in, left=2cm] {geometry} b'}                    | ${'a <usepackage_geometry top=1in,left=2cm> b'}
  ${'\\usepackage[a4paper]{hyperref}'}                                      | ${'\\usepackage[a4paper]{hyperref}'}
  ${'\\icon{times} \\icon{star'}                                            | ${'<text_icon ×> \\icon{star'}
`('$text', ({ text, shows }) => expect(pieces(text)).toBe(shows));

test('backticks hold AsciiMath only where a text asks for it', () => {
  const options = { mathEngine: { asciiMath: { useBacktick: true } } };
  expect(pieces('`a  b` ``c`` `d', options)).toBe('<ascii_math a b> <code_inline c> `d');
  expect(pieces('`a` <ascii>x</ascii>', { mathEngine: { asciiMath: false } })).toBe('<code_inline a> <ascii>x</ascii>');
});

test('a formula tells where it stands and which environment it begins with', () => {
  const [inline] = buildParser({ addPositionsToTokens: true }).parseInline('ab $$ {\\begin{matrix}x\\end{matrix}}$$', {}) as Token[];
  expect(inline.children?.[1]).toMatchObject({
    math_env: 'matrix',
    inputLatex: '$$ {\\begin{matrix}x\\end{matrix}}$$',
    inlinePos: { start: 3, end: 37, start_content: 5, end_content: 35 },
    canonicalized: expect.arrayContaining(['\\begin', 'matrix', 'x']),
  });
});
