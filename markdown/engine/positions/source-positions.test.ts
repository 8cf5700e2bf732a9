import { expect, test, vi } from 'vitest';
import { rendered } from '../../testing/render';
import type { Token } from '../framework';
import { buildParser } from '../pipeline';

/** Each token with the source text of its span: "text:a". */
function spans(text: string): string[] {
  const walk = (tokens: Token[]): string[] =>
    tokens.flatMap((token) => {
      const span = token.positions ? [`${token.type}:${text.slice(token.positions.start, token.positions.end)}`] : [];
      return [...span, ...walk(token.children ?? [])];
    });
  return walk(buildParser({ addPositionsToTokens: true }).parse(text, {}) as Token[]);
}

test.each`
  text                     | found
  ${'plain words'}         | ${['inline:plain words', 'text:plain words']}
  ${'- one item'}          | ${['inline:one item', 'text:one item']}
  ${'  indented'}          | ${['text:indented']}
  ${'[ab](c) d'}           | ${['link_open:[ab](c)', 'text:ab', 'text: d']}
  ${'a <http://b.c> d'}    | ${['text:a ', 'link_open:<http://b.c>', 'text:http://b.c']}
  ${'a **b** `c` &amp; d'} | ${['text:b', 'code_inline:`c`', 'text: &amp; d']}
  ${'a $x^2$ b'}           | ${['inline_math:$x^2$', 'text: b']}
  ${'> one\n> two'}        | ${['text:one', 'text:two']}
  ${'H~2~O x^2^'}          | ${['text:H', 'text:2', 'text:O x']}
  ${'# Head *x*'}          | ${['inline:Head *x*', 'text:x']}
  ${'a http://x.yz b $c$'} | ${['inline_math:$c$']}
`('spans of $text', ({ text, found }) => expect(spans(text)).toEqual(expect.arrayContaining(found)));

test('a highlighted word is found again, whatever the line ends are', () => {
  const text = 'one\r\n\r\ntwo **three** four';
  const start = text.indexOf('three');
  expect(rendered(text, { highlights: [{ start, end: start + 5 }] })).toMatch(
    /<strong><span class="qmd-highlight">three<\/span><\/strong>/,
  );
});

test('text that is only read inline has no lines to count from', () => {
  const log = vi.spyOn(console, 'log').mockImplementation(() => {});
  expect(rendered('*a*', { addPositionsToTokens: true, renderElement: { inLine: true } })).toBe('<em>a</em>');
  expect(log).toHaveBeenCalledWith('Can not set positions. env.lines is not initialized.');
  log.mockRestore();
});
