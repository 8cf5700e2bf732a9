// @vitest-environment jsdom
import { beforeEach, expect, test, vi } from 'vitest';
import { rendered } from '../testing/render';

beforeEach(() => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
});

const equation = '\\begin{equation}x\\end{equation}';
test.each`
  text                                                                  | options                           | html
  ${'a $x$'}                                                            | ${{}}                             | ${'a <span class="math-inline" data-overflow="visible">∎</span>'}
  ${'$$x+y$$'}                                                          | ${{}}                             | ${'<span class="math-block">∎</span>'}
  ${'$$x+y$$'}                                                          | ${{ forPptx: true }}              | ${'<div class="math-block">∎</div>'}
  ${`${equation} \\begin{align}a\\label{p}\\\\b\\label{q}\\end{align}`} | ${{}}                             | ${'<span class="math-block equation-number" number="1" data-width="full">∎</span> <span id="p_q" class="math-block equation-number id=p_q" number="2,3" data-width="full">∎</span>'}
  ${'\\begin{equation}x\\nonumber\\end{equation}'}                      | ${{}}                             | ${'<span class="math-block equation-number" number="0">∎</span>'}
  ${'$\\nosuch$ b'}                                                     | ${{}}                             | ${'<span class="math-inline">∎</span> b'}
  ${'$\\nosuch$ b'}                                                     | ${{ parserErrors: 'hide' }}       | ${'<span class="math-inline"></span> b'}
  ${'$\\nosuch<$ b'}                                                    | ${{ parserErrors: 'show_input' }} | ${'<span class="math-inline">$\\nosuch&lt;$</span> b'}
  ${'<ascii>x^2</ascii>'}                                               | ${{}}                             | ${'<span class="math-inline ascii">∎</span>'}
`('$text $options', ({ text, options, html }) => expect(rendered(text, options)).toContain(html));

test.each`
  text                                   | blocks
  ${'a\n<math>\n<mi>x</mi>\n</math>\nb'} | ${'<div>a</div><div><span class="math-inline" data-overflow="visible">∎</span></div><div>b</div>'}
  ${'a\n<svg><svg>\n\n</svg></svg>\nb'}  | ${'<div>a</div><div class="svg-container"><svg><svg></svg></svg></div><div>b</div>'}
  ${'a <svg></svg>\nb'}                  | ${'<div>a <svg></svg><br>b</div>'}
`('markup over several lines is a block of its own: $text', ({ text, blocks }) => expect(rendered(text, { htmlTags: true })).toBe(blocks));

test('a formula in running text is marked for Word', () => {
  const options = { forDocx: true, outMath: { include_mathml: true } };
  expect(rendered('a $x$', options)).toContain('<mathml data-math-in-text="true">');
  expect(rendered('$x$', options)).not.toContain('data-math-in-text');
});

test.each`
  margins                                          | style
  ${'top = 1in, left=2cm'}                         | ${'padding-top:1in; padding-left:2cm'}
  ${'margin=1in'}                                  | ${''}
  ${'top=1in;position:fixed,left=url(x),right=3%'} | ${'padding-right:3%'}
`('page margins "$margins" become "$style"', ({ margins, style }) => {
  document.body.innerHTML = '<div id="preview" style="color: red"></div>';
  expect(rendered(`a \\usepackage[${margins}]{geometry} b`)).toContain(`a <span class="hidden">${style}</span> b`);
  expect(document.getElementById('preview')?.getAttribute('style')).toBe(style);
});
