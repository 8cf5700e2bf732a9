// @vitest-environment jsdom
import { expect, test } from 'vitest';
import { formatSource, formatSourceHtml, formatSourceHtmlWord, formatSourceMML, parseMarkdownByElement } from './sources';

const read = (html: string, allParts = true) =>
  parseMarkdownByElement(new DOMParser().parseFromString(html, 'text/html'), allParts)?.map(({ type, value }) => `${type}: ${value}`);

test.each`
  html                                                                                                                                                                    | items
  ${'<div><span class="math-inline"><asciimath> a&lt;b </asciimath><latex>a &amp;lt; b</latex><speech>x</speech><mjx-container><svg></svg></mjx-container></span></div>'} | ${['asciimath: a<b', 'latex: a &lt; b', 'svg: <svg></svg>']}
  ${'<div class="table_tabular"><div class="inline-tabular"><table></table><tsv>\ta\n</tsv></div></div>'}                                                                 | ${['html: <table></table>', 'tsv: \ta\n']}
  ${'<div class="smiles"><smiles>CC&gt;&gt;O</smiles><svg></svg></div>'}                                                                                                  | ${['smiles: CC>>O', 'svg: <svg></svg>']}
  ${'<div class="smiles x"><svg></svg></div>'}                                                                                                                            | ${[]}
  ${'<pre><code>a</code><mol>\nM END</mol></pre><mol>b</mol>'}                                                                                                            | ${['mol: M END']}
  ${'<svg><metadata><chartdata><csv>1,2</csv><json>{}</json></chartdata></metadata></svg>'}                                                                               | ${['csv: 1,2', 'json: {}']}
`('the formats that HTML carries: $items', ({ html, items }) => expect(read(html)).toEqual(items));

test('without all parts, formulas within other elements are left out', () => {
  const formula = '<span class="math-inline"><latex>x</latex></span>';
  expect(read(`<div>${formula}</div><p>${formula}</p><div class="cell-item">${formula}</div>`, false)).toEqual(['latex: x']);
  expect(parseMarkdownByElement(null)).toBeNull();
});

test('texts come back as they were written', () => {
  const text = 'a &amp; b < c &lt; d';
  const element = document.createElement('latex');
  element.innerHTML = formatSource(text);
  expect(formatSourceHtml(element.innerHTML)).toBe(text);
  expect(formatSource(' a\u2062b\t', true)).toBe(' ab\t');
  expect(formatSourceMML(' <mi>a&#xA0;b\u00a0c&nbsp;</mi>')).toBe('<mi>a b c </mi>');
  expect(formatSourceHtmlWord('<mtd><maligngroup></maligngroup>&nbsp;</mtd>')).toBe('<mtd><maligngroup/>&#xA0;</mtd>');
});
