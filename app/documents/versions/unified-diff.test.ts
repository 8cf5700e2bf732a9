import { EditorState } from '@codemirror/state';
import { expect, test } from 'vitest';
import { firstChange } from './diff-marks';
import { buildUnifiedDiff } from './unified-diff';

const words = ['the ', 'cat ', 'sat\n', 'on ', 'a ', 'mat\n', '', '\n'];
const randomText = () => Array.from({ length: 12 }, () => words[Math.floor(Math.random() * words.length)]).join('');

test('both texts lead to one that holds them both', () => {
  for (let round = 0; round < 300; round++) {
    const older = randomText();
    const newer = randomText();
    const diff = buildUnifiedDiff(older, newer);
    const apply = (text: string, changes: typeof diff.docToUnified) => changes.apply(EditorState.create({ doc: text }).doc).toString();
    const unified = apply(newer, diff.docToUnified);
    expect(apply(older, diff.origToUnified), JSON.stringify({ older, newer })).toBe(unified);
    for (const { fromA, toA, fromB, toB } of diff.changes) {
      const { origToUnified: orig, docToUnified: doc } = diff;
      if (fromA < toA) expect(unified.slice(orig.mapPos(fromA, 1), orig.mapPos(toA, -1))).toBe(older.slice(fromA, toA));
      if (fromB < toB) expect(unified.slice(doc.mapPos(fromB, 1), doc.mapPos(toB, -1))).toBe(newer.slice(fromB, toB));
    }
  }
});

test('no word is cut in two', () => {
  const older = 'zz\nx has no elements.';
  const { changes } = buildUnifiedDiff(older, 'z\nx is a subset of every set. all subsets.');
  expect(changes.map(({ fromA, toA }) => older.slice(fromA, toA))).toEqual(['z', 'has no elements']);
});

test.each`
  older    | newer    | start
  ${'a b'} | ${'a b'} | ${undefined}
  ${'a b'} | ${'c b'} | ${1}
  ${'b'}   | ${'a b'} | ${undefined}
  ${'a b'} | ${'a c'} | ${3}
`('from "$older" to "$newer" the first change is at $start', ({ older, newer, start }) => {
  expect(firstChange(buildUnifiedDiff(older, newer))).toBe(start);
});
