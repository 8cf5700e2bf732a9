import { expect, test } from 'vitest';
import { rendered } from '../../testing/render';

const fence = (info: string, code = 'a<b') => `\`\`\`${info}\n${code}\n\`\`\``;

test.each`
  text                                 | options                               | html
  ${fence('')}                         | ${{}}                                 | ${'<pre><code class="hljs">a&lt;b</code></pre>'}
  ${fence('unknown x')}                | ${{}}                                 | ${'<pre><code class="hljs language-unknown">a&lt;b</code></pre>'}
  ${fence('js', 'let')}                | ${{}}                                 | ${'<pre><code class="hljs language-js"><span class="hljs-keyword">let</span></code></pre>'}
  ${fence('LaTeX', '\\a')}             | ${{}}                                 | ${'<pre><code class="hljs language-LaTeX"><span class="hljs-keyword">\\a</span></code></pre>'}
  ${fence('', 'def f():\n  return 1')} | ${{ codeHighlight: { auto: true } }}  | ${expect.stringContaining('<span class="hljs-keyword">def</span>')}
  ${'    a<b'}                         | ${{}}                                 | ${'<pre><code class="hljs">a&lt;b</code></pre>'}
  ${'    a<b'}                         | ${{ codeHighlight: { code: false } }} | ${'<pre><code>a&lt;b</code></pre>'}
  ${fence('mol', '\nM END')}           | ${{ outMath: { include_mol: true } }} | ${'<pre><code class="hljs language-mol">M END</code><mol>M END</mol></pre>'}
`('$text with $options', ({ text, options, html }) => expect(rendered(text, options)).toEqual(html));

test('a copy button carries the code as it is', () => {
  const html = rendered(fence('', 'a "b" <c>'), { copyToClipboard: true, lineNumbering: true });
  expect(html).toMatch(/^<div class="preview-paragraph-0 preview-line 0 1 2" .*><pre><code/);
  expect(html).toContain('value="a &quot;b&quot; &lt;c&gt;"');
  expect(html.match(/qmd-clipboard-(copy|check)-icon/g)).toEqual(['qmd-clipboard-copy-icon', 'qmd-clipboard-check-icon']);
});

const mark = (line: number, uuid = 'U') => `<span class="page-${line} preview-uuid-${uuid} h-0"></span>`;

test.each([false, true])('marks of the PDF viewer lie over the code, with line numbers: %s', (lineNumbering) => {
  const text = `\`\`\`\n${mark(1)}a\nb${mark(2, 'other')}\n\`\`\` ${mark(3)} ${mark(4)}\nafter`;
  const html = rendered(text, { previewUuid: 'U', lineNumbering });
  const [code, marks] = html.split('separating-span-container');
  expect(code).toMatch(/<code class="hljs">ab&lt;span class=&quot;page-2 preview-uuid-other h-0&quot;&gt;&lt;\/span&gt;<\/code>/);
  expect(marks).toContain(`<span>0</span>${mark(1)}<br>`);
  expect(marks).toContain('after');
});

test('a mark that brings more than its classes leaves it behind', () => {
  const text = `\`\`\`\n<span class="preview-uuid-U" onclick="x()" id="y"></span>a\n\`\`\``;
  expect(rendered(text, { previewUuid: 'U' })).not.toMatch(/onclick|id=/);
});
