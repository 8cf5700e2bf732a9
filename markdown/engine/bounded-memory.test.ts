import { expect, test } from 'vitest';
import { BoundedMemory, countDocument } from './bounded-memory';

/** Goes through a document of so many blocks as a render does, and counts those that are remembered. */
function hits(memory: BoundedMemory<string>, name: string, blocks: number): number {
  countDocument();
  let found = 0;
  for (let i = 0; i < blocks; i++) {
    if (memory.get(`${name}${i}`)) found++;
    else memory.set(`${name}${i}`, 'x'.repeat(10));
  }
  return found;
}

test('a document that is too large is remembered in part; one that is closed makes room', () => {
  const memory = new BoundedMemory<string>(1200, (value) => value.length);
  expect([hits(memory, 'a', 50), hits(memory, 'a', 50)]).toEqual([0, 50]);
  hits(memory, 'b', 200);
  const second = hits(memory, 'b', 200);
  expect(second).toBeGreaterThan(40);
  hits(memory, 'b', 200);
  expect(hits(memory, 'b', 200)).toBeGreaterThanOrEqual(second);
  expect(hits(memory, 'a', 50)).toBe(0);
});
