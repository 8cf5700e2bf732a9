import { expect, test } from 'vitest';
import { rendered } from '../../testing/render';
import { addIntoLabelsList, getLabelByKeyFromLabelsList, getLabelByUuidFromLabelsList, type LabelEntry } from '../labels';
import { beginRender } from '../render-state';

const equation = '\\begin{equation}\\label{e 1}a\\end{equation}';
const link = (id: string, text: string, parentheses: string) =>
  `<a href="#${id}" class="clickable-link" value="${id}" data-parentheses="${parentheses}">${text}</a>`;

test.each`
  reference             | html
  ${'\\eqref{e 1}'}     | ${link('e%201', '(1)', 'true')}
  ${'\\ref{e 1}'}       | ${link('e%201', '1', 'false')}
  ${'$ \\ref{e 1} $'}   | ${link('e%201', '1', 'null')}
  ${'\\[\\ref{e 1}\\]'} | ${`<div class="math-block">${link('e%201', '1', 'null')}</div>`}
  ${'\\ref{<b>}'}       | ${link('', '[&lt;b&gt;]', 'false')}
  ${'\\ref {e 1}'}      | ${'\\ref {e 1}'}
  ${'$\\ref{e 1} + 1$'} | ${expect.stringContaining('math-inline')}
  ${'$\\eqref{e 1}$'}   | ${expect.stringContaining('math-inline')}
`('$reference', ({ reference, html }) => {
  const [, shown] = rendered(`x ${reference}\n\n${equation}`).match(/^<div>x (.*?)<\/div><div><span id="e%201"/) ?? [];
  expect(shown).toEqual(html);
});

test.each`
  text                                        | shown
  ${'Eq.~\\eqref{a}'}                         | ${'Eq._(1)'}
  ${'Eqs.~\\ref{a}~and~\\ref{a}~show'}        | ${'Eqs._1_and_1_show'}
  ${'Eqs.~(\\ref{a})~and~(\\ref{a})~show'}    | ${'Eqs._(1)_and_(1)_show'}
  ${'\\ref{a}~and~\\ref{a}, \\ref{a}~i~ ~10'} | ${'1_and_1, 1<sub>i</sub> ~10'}
  ${'~~\\ref{a}~~ `a~\\ref{a}` H~2~O'}        | ${'<s>1</s> <code>a~\\ref{a}</code> H<sub>2</sub>O'}
`('a tilde beside a reference is a blank that keeps the line: $text', ({ text, shown }) => {
  const [, html = ''] = rendered(`${text}\n\n\\begin{equation}\\label{a}x\\end{equation}`).match(/^<div>(.*?)<\/div>/) ?? [];
  expect(html.replace(/<\/?a\b.*?>/g, '').replaceAll('\u00a0', '_')).toBe(shown);
});

test('an equation without a number is named by its label', () => {
  expect(rendered('$$a\\label{x}$$ \\eqref{x}')).toContain(link('x', '[x]', 'true'));
});

test('a block that is rendered alone finds the labels of its document', () => {
  rendered(equation, { lineNumbering: true });
  const alone = { lineNumbering: true, renderElement: { startLine: 7 } };
  expect(rendered('\\eqref{e 1}', alone)).toContain('>(1)</a>');
  expect(rendered('\\eqref{e 1}')).toContain('>[e 1]</a>');
});

const label = (key: string, block?: string, tag?: number): LabelEntry => ({ key, id: key, tokenUuidInParentBlock: block, tag });

test('all labels of a block share an id; the later of two equal keys wins', () => {
  beginRender('document');
  for (const entry of [label('a', 'x', 1), label('b', 'x', 1), label('c', 'y', 2), label('a', 'y', 2)]) addIntoLabelsList(entry);
  expect(getLabelByUuidFromLabelsList('x')?.key).toBe('b');
  expect(['a', 'b', 'c'].map((key) => getLabelByKeyFromLabelsList(key)?.id)).toEqual(['a', 'a_b', 'c']);
});

test('a block that is rendered alone takes no number from a label', () => {
  beginRender('document');
  addIntoLabelsList(label('a', 'x', 3));
  beginRender('block');
  addIntoLabelsList(label('a'));
  expect(getLabelByKeyFromLabelsList('a')?.tag).toBe(3);
});
