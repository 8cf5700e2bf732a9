import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { bodyLineOf, parseFrontMatter, yamlParser } from './front-matter';

beforeEach(() => {
  vi.spyOn(console, 'log').mockImplementation(() => {});
  vi.spyOn(console, 'error').mockImplementation(() => {});
});
afterEach(() => vi.restoreAllMocks());

test.each`
  text                              | metadata          | content                         | why
  ${' a\n---\nb '}                  | ${null}           | ${'a\n---\nb'}                  | ${'it must begin the text'}
  ${'---\ntitle: A\n---\nx'}        | ${{ title: 'A' }} | ${'x'}                          | ${''}
  ${'---\r\ntitle: A\r\n---\r\nx'}  | ${{ title: 'A' }} | ${'x'}                          | ${'carriage returns'}
  ${'-----\ntitle: A\n--- \nx'}     | ${{ title: 'A' }} | ${'x'}                          | ${'blanks may follow the closing line'}
  ${'---\ntitle: A\n---'}           | ${{ title: 'A' }} | ${''}                           | ${'nothing after it'}
  ${'---\ntitle: A\n- x'}           | ${{ title: 'A' }} | ${''}                           | ${'unclosed, but a mapping'}
  ${'---\nOne rule.\n\n- a list\n'} | ${null}           | ${'---\nOne rule.\n\n- a list'} | ${'text that only begins with a rule'}
  ${'---\n---\nx'}                  | ${null}           | ${'x'}                          | ${'nothing in it'}
`('front matter $why', ({ text, metadata, content }) => {
  expect(parseFrontMatter(text)).toMatchObject({ metadata, content });
  expect(yamlParser(text)).toMatchObject({ metadata, content });
});

test('names that begin with "@", and addresses in quotes', () => {
  const text = '---\nauthors: "@ann, b@c.org"\nby: @bob\nlist:\n- @eve\n---\n';
  expect(parseFrontMatter(text).metadata).toEqual({ authors: '@ann, b@c.org', by: '@bob', list: ['\\@eve'] });
  expect(yamlParser(text).metadata).toMatchObject({ list: ['@eve'] });
});

test('all faulty lines are found, counted in the text as it stands', () => {
  const { error, metadata, content, contentStartLine } = parseFrontMatter('---\na: b: c\nok: 1\nd: e: f\n---\nx');
  expect((error as { mark: { line: number } }[]).map(({ mark }) => mark.line)).toEqual([0, 2]);
  expect({ metadata, content, contentStartLine }).toEqual({ metadata: null, content: 'x', contentStartLine: 6 });
  expect(yamlParser('---\na: b: c\n---\nx')).toEqual({
    metadata: null,
    content: 'x',
    contentStartLine: 4,
    error: 'Can not parse yaml data',
  });
});

test('the body begins where its first character stands', () => {
  expect(['---\na: 1\n---\nx', '\n---\na: 1\n---\n\n\nx\n', 'x', '---\na: 1\n---'].map(bodyLineOf)).toEqual([3, 6, 0, 2]);
});

test('an exported text needs a key between its rules', () => {
  const text = '---\nA page.\n---\nmore';
  expect(parseFrontMatter(text, { onlyWithKeys: true }).content).toBe(text);
  expect(parseFrontMatter('---\ntitle: A\n---\nx', { onlyWithKeys: true }).content).toBe('x');
});

test('title and authors become commands', () => {
  const text = '---\ntitle: T\nauthor: no\nauthors: [A, "B, C"]\n---\nx';
  expect(yamlParser(text, true).content).toBe('\\title{T}\n\n\\author{A}\n\n\\author{B\\\\ C}\n\nx');
  expect(yamlParser('---\nauthors:\n- name: A\n  email:\n  corresponding: true\n  at: [B, C]\n---\nx', true).content).toBe(
    '\\author{A\\\\ B\\\\ C}\n\nx',
  );
  expect(yamlParser('---\ntitle: 7\nauthor: [A, B]\n---\nx', true).content).toBe('\\title{7}\n\n\\author{A}\n\n\\author{B}\n\nx');
});

test('only texts are split, and references can not multiply without end', () => {
  expect(() => yamlParser(null as unknown as string)).toThrow('Markdown source text must be a string.');
  const bomb = Array.from({ length: 9 }, (_, i) => `a${i + 1}: &a${i + 1} [${Array(9).fill(`*a${i}`)}]`).join('\n');
  expect(yamlParser(`---\na0: &a0 x\n${bomb}\nauthors: *a9\n---\n`, true).error).toBeDefined();
});
