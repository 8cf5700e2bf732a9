import { expect, test } from 'vitest';
import { arraysCompare, getLatexTextWidth, slugify, uniqueSlug } from './text';

test.each`
  heading                | slug
  ${'  Hello \n World '} | ${'hello-world'}
  ${'Größe 1'}           | ${'gr%C3%B6%C3%9Fe-1'}
  ${'a \ud83d'}          | ${'a-%EF%BF%BD'}
  ${''}                  | ${''}
`('slugify: $slug', ({ heading, slug }) => expect(slugify(heading)).toBe(slug));

test('slugs are given out once', () => {
  const registry = Object.create(null);
  const given = ['intro', 'intro-2', 'intro', 'intro', '', '', '__proto__', '__proto__'].map((slug) => uniqueSlug(slug, registry));
  expect(given).toEqual(['intro', 'intro-2', 'intro-3', 'intro-4', '', '-2', '__proto__', '__proto__-2']);
});

test('shares of the width of the text', () => {
  expect(['0.5\\textwidth', '\\textwidth', '0.5\\linewidth'].map((text) => getLatexTextWidth(text))).toEqual([
    'width: 600px; ',
    'width: 1200px; ',
    '',
  ]);
});

test('rings are compared by their members', () => {
  const pairs = [
    [
      [1, 2],
      [2, 1],
    ],
    [
      [1, 2],
      [3, 2, 1],
    ],
    [[1], [1]],
    [
      [1, 2],
      [1, 2],
    ],
  ];
  expect(pairs.map(([a, b]) => arraysCompare(a, b))).toEqual([false, true, false, true]);
});
