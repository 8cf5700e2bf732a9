import { expect, test } from 'vitest';
import { rendered } from '../../testing/render';
import type { ParserOptions } from '../options';

const opening = (text: string, options: ParserOptions = {}) => rendered(text, { lineNumbering: true, ...options }).match(/^<[^>]*>/)?.[0];

test('a block tells its lines, counted in the whole document', () => {
  expect(opening('a\nb', { startLine: 10 })).toBe(
    '<div class="preview-paragraph-10 preview-line 10 11" data_line_start="10" data_line_end="11" data_line="10,12" count_line="2">',
  );
});

test.each`
  text                 | lines
  ${'- a\n\n  b\n- c'} | ${['0 1 2 3']}
  ${'> a\n> b\n\nc'}   | ${['0 1', '3']}
  ${'# a\n## b'}       | ${['0', '1']}
  ${'a\n: b'}          | ${['0 1']}
  ${'```\na\n```\n'}   | ${['0 1 2']}
  ${'    a\n\nb'}      | ${['0', '2']}
  ${'<p>a</p>'}        | ${['0']}
`('lines of $text', ({ text, lines }) => {
  const html = rendered(text, { lineNumbering: true, htmlTags: true });
  expect(Array.from(html.matchAll(/preview-line ([\d ]+)"/g), (match) => match[1])).toEqual(lines);
});

test('raw HTML is wrapped to carry its lines, and only then', () => {
  expect(rendered('<div>\na\n</div>', { htmlTags: true })).toBe('<div>a</div>');
  expect(opening('<div>\na\n</div>', { htmlTags: true } as ParserOptions)).toMatch(/^<div class="preview-paragraph-0/);
});

test('a drawing alone in its block can be told by its class', () => {
  const svg = '<svg width="1"><path d="M0 0"/></svg>';
  expect(rendered(svg, { htmlTags: true })).toMatch(/^<div class="svg-container"><svg/);
  expect(rendered(svg, { htmlTags: true, lineNumbering: true })).toMatch(/^<div class="svg-container preview-paragraph-0/);
});

test('tables of the top level are centred', () => {
  const table = '|a|\n|-|\n|b|';
  expect(rendered(table)).toMatch(/^<table align="center">/);
  expect(rendered(table, { centerTables: false })).toMatch(/^<table>/);
  expect(rendered(table.replace(/^/gm, '> '))).toContain('<table>');
});
