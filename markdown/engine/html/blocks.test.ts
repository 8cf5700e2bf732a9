import { expect, test, vi } from 'vitest';
import type { Token } from '../framework';
import { buildParser } from '../pipeline';

/** The top-level blocks of a text: "html 0-4" for an HTML block on lines 0 to 4. */
const blocks = (text: string): string[] =>
  (buildParser({ htmlTags: true }).parse(text, {}) as Token[])
    .filter(({ level, nesting, type }) => level === 0 && nesting >= 0 && type !== 'inline')
    .map(({ type, map }) => `${type.replace(/_(?:block|open)$/, '')} ${map?.[0]}-${(map?.[1] ?? 0) - 1}`);

test.each`
  text                                | found
  ${'<div>\n\na\n\n</div>\nb'}        | ${['html 0-4', 'paragraph 5-5']}
  ${'<div>\n<div>\n</div>\n\n</div>'} | ${['html 0-4']}
  ${'<div>\n\na'}                     | ${['paragraph 0-0', 'paragraph 2-2']}
  ${'<div>a</div>'}                   | ${['paragraph 0-0']}
  ${'<hr>\n<br/>\n<div/>\na'}         | ${['html 0-0', 'html 1-1', 'html 2-2', 'paragraph 3-3']}
  ${'<!-- a\n\nb -->\nc'}             | ${['html 0-2', 'paragraph 3-3']}
  ${'<!-- a --> b'}                   | ${['paragraph 0-0']}
  ${'<!-- a\n\nb'}                    | ${['paragraph 0-0', 'paragraph 2-2']}
  ${'- a\n<!--\n- b\n-->\n- c'}       | ${['bullet_list 0-0', 'html 1-3', 'bullet_list 4-4']}
  ${'a\n<p>\nb\n</p>\nc'}             | ${['paragraph 0-0', 'html 1-3', 'paragraph 4-4']}
  ${'a\n<x-y>\nb\n</x-y>'}            | ${['paragraph 0-3']}
  ${'<x-y>\n\nb\n</x-y>'}             | ${['html 0-3']}
  ${'- <div>\n\n  a\n  </div>\n- b'}  | ${['bullet_list 0-4']}
`('$text', ({ text, found }) => expect(blocks(text)).toEqual(found));

test('thousands of elements that are never closed are each given up at once', () => {
  const log = vi.spyOn(console, 'log').mockImplementation(() => {});
  const start = performance.now();
  for (const open of ['<div>', '<!-- a', '<div>\n', '<b>', '<svg>', '<code>a</code>', '<pre>\n</div>']) blocks(`${open}\n`.repeat(5000));
  // Each followed to the end, they would take minutes.
  expect(performance.now() - start).toBeLessThan(15_000);
  log.mockRestore();
});
