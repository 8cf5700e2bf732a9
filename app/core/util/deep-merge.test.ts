import { observable } from 'mobx';
import { expect, test } from 'vitest';
import { deepMerge } from './deep-merge';

const first = new Date(1);
const second = new Date(2);

test.each`
  target                         | source                      | result                      | keepingMissing
  ${{ a: 1, b: { c: 1, d: 2 } }} | ${{ b: { c: 5 }, e: 3 }}    | ${{ b: { c: 5 }, e: 3 }}    | ${{ a: 1, b: { c: 5, d: 2 }, e: 3 }}
  ${{ a: null, b: { c: 1 } }}    | ${{ a: { x: 1 }, b: null }} | ${{ a: { x: 1 }, b: null }} | ${{ a: { x: 1 }, b: null }}
  ${{ a: [1, 2], at: first }}    | ${{ a: [3], at: second }}   | ${{ a: [3], at: second }}   | ${{ a: [3], at: second }}
`('$source into $target', ({ target, source, result, keepingMissing }) => {
  for (const [keep, expected] of [
    [false, result],
    [true, keepingMissing],
  ]) {
    const record = observable({ ...target });
    expect(deepMerge(record, source, keep)).toBe(true);
    expect(record).toEqual(expected);
  }
});
