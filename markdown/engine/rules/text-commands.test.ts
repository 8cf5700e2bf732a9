import { expect, test } from 'vitest';
import { rendered } from '../../testing/render';
import { commandPattern } from './text-commands-content';

const inline = (text: string, options = {}) => rendered(text, { renderElement: { inLine: true }, ...options });

test.each`
  text                                         | html
  ${'\\textbf{a *b*}'}                         | ${'<strong>a <em>b</em></strong>'}
  ${'\\textit \n{ a }b'}                       | ${'<em>a</em>b'}
  ${'\\texttt{a<b} \\text{c}'}                 | ${'<code>a&lt;b</code> c'}
  ${'\\textbf{a \\textit{b} {c}} d'}           | ${'<strong>a <em>b</em> {c}</strong> d'}
  ${'\\textbf{a \\textbf b'}                   | ${'\\textbf{a \\textbf b'}
  ${'\\textbf{![a *b*](c) d} \\textbf{`}`}'}   | ${'<strong><img src="c" alt="a b"> d</strong> <strong><code>}</code></strong>'}
  ${'\\textsterling\\textdaggerdbl\\textless'} | ${'£‡&lt;'}
  ${'\\textbackslash{} \\ldotsx'}              | ${'\\{} ···x'}
  ${'a \\dotfill 3'}                           | ${'a &nbsp;<span class="dotfill" aria-hidden="true"></span> 3'}
  ${'a \\\\ b'}                                | ${'a \\ b'}
  ${'[a \\dotfill \\newpage b'}                | ${'[a &nbsp;<span class="dotfill" aria-hidden="true"></span>  b'}
`('$text', ({ text, html }) => expect(inline(text)).toBe(html));

test.each`
  text                         | after
  ${'a \\\\ b'}                | ${'a <br> b'}
  ${'a \\\\[2pt] \\\\[x\\\\]'} | ${'a <br>[2pt] <span class="math-block">∎</span>'}
  ${'a \\\\(x+y\\\\) b'}       | ${'a <span class="math-inline">∎</span> b'}
  ${'a \\\\( b'}               | ${'a <br>( b'}
  ${'[a \\\\ b'}               | ${'[a <br> b'}
`('behind a heading, $text', ({ text, after }) => expect(rendered(`\\section*{A}\n\n${text}`)).toContain(`<div>${after}</div>`));

test('a command is read by its whole name, wherever that stands in the list', () => {
  expect('\\textsc{a}'.match(commandPattern(['text', 'textsc']))?.[1]).toBe('textsc');
});

test.each`
  text                                                          | lines
  ${'a \\dotfill'}                                              | ${'<div data-has-dotfill="true">a …</div>'}
  ${'a *b* \\dotfill 1\nc\nd \\dotfill e \\dotfill f'}          | ${'<div data-has-dotfill="true">[(a <em>b</em> )…( 1))<br>c<br>[(d )…( e )…( f))</div>'}
  ${'**a \\dotfill\nb** \\dotfill c'}                           | ${'<div data-has-dotfill="true">[(<strong>a …<br>b</strong> )…( c))</div>'}
  ${'\\section*{A}\n\n\\\\ a \\dotfill 1'}                      | ${/<br>\[\( a \)…\( 1\)\)<\/div>/}
  ${'a \\dotfill b \\dotfill'}                                  | ${'<div data-has-dotfill="true">[(a )…( b )…)</div>'}
  ${'- a \\dotfill'}                                            | ${'<ul><li>[(a )…)</li></ul>'}
  ${'\\begin{itemize}\n\\item[] a \\dotfill 1\n\\end{itemize}'} | ${/\)\[\(a \)…\( 1\)\)<\/li>/}
`('dots end where text behind them begins: $text', ({ text, lines }) => {
  const html = rendered(text)
    .replaceAll('&nbsp;<span class="dotfill" aria-hidden="true"></span>', '…')
    .replaceAll('<span class="dotfill-line">', '[')
    .replaceAll('<span>', '(')
    .replaceAll('</span>', ')');
  if (lines instanceof RegExp) expect(html).toMatch(lines);
  else expect(html).toBe(lines);
});

test('commands in commands without end exhaust nothing', () => {
  const depth = 5000;
  const html = rendered(`${'\\textbf{'.repeat(depth)}x${'}'.repeat(depth)} end`);
  expect(html).toMatch(/^<div><strong><strong>.* end<\/div>$/);
});

test('thousands of commands that are never closed are each given up at once', () => {
  const start = process.cpuUsage();
  for (const open of ['\\textbf{', '\\underline{', '\\url{', '\\author{', '\\setcounter{', '\\\\(', '[\\textbf{', '![a](b){'])
    rendered(`\\section*{A}\n\n${`${open} `.repeat(20_000)}`);
  // Each followed to the end, they would take minutes.
  expect(process.cpuUsage(start).user / 1e6).toBeLessThan(20);
}, 120_000);
