import { expect, test } from 'vitest';
import { QuenloMarkdownModel } from '../model';

const inline = (text: string, options = {}) => QuenloMarkdownModel.markdownToHTML(text, { renderElement: { inLine: true }, ...options });
const plain = (text: string) => `<a href="#" class="text-url">${text}</a>`;
const link = (href: string, text = href, style = 'display: inline-block') =>
  `<a href="${href}" target="_blank" rel="noopener" style="${style}">${text}</a>`;

test.each`
  text                                    | html
  ${'\\url{}'}                            | ${plain('')}
  ${'\\url{a <b>}'}                       | ${plain('a &lt;b&gt;')}
  ${'\\url{see http://a.bc/d for more}'}  | ${plain('see ') + link('http://a.bc/d') + plain(' for more')}
  ${'\\url{www.a.com}'}                   | ${link('http://www.a.com', 'www.a.com')}
  ${'README.md main.py:12 a.rs setup.sh'} | ${'README.md main.py:12 a.rs setup.sh'}
  ${'www.a.rs http://b.sh a.md/c'}        | ${`${link('http://www.a.rs', 'www.a.rs')} ${link('http://b.sh')} ${link('http://a.md/c', 'a.md/c')}`}
  ${'\\url{me@a.com http://d.ef}'}        | ${plain('me@a.com') + plain(' ') + link('http://d.ef')}
  ${'\\url{javascript:a} \\url{b'}        | ${`${plain('javascript:a')} \\url{b`}
  ${'\\url{http://a.bc} http://d.ef'}     | ${`${link('http://a.bc')} ${link('http://d.ef')}`}
  ${`[${'a'.repeat(40)}](b)`}             | ${link('b', 'a'.repeat(40))}
  ${`[${'a'.repeat(41)}](b)`}             | ${link('b', 'a'.repeat(41), 'word-break: break-all')}
  ${'[a b](c)'}                           | ${link('c', 'a b', 'word-break: break-word')}
`('$text', ({ text, html }) => expect(inline(text)).toBe(html));

test('links can stay in their window', () => {
  expect(inline('[a](b)', { openLinkInNewWindow: false })).toBe('<a href="b" target="_self" style="display: inline-block">a</a>');
});

test('a line through text goes through the elements in it', () => {
  const struck = 'style="text-decoration: line-through; color: inherit;"';
  expect(inline('~~a **b**~~ **c**')).toBe(`<s ${struck}>a <strong ${struck}>b</strong></s> <strong>c</strong>`);
});
