import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { type Connection, transfer } from './transfer';

const MIB = 2 ** 20;
const file = Buffer.concat(['a', 'b', 'c', 'd'].map((letter) => Buffer.alloc(MIB, letter))).subarray(0, 3.5 * MIB);
const failure = (status: number, id?: string) =>
  Object.assign(new Error(`${status}`), { response: { status, data: id && { errors: [{ id, message: '' }] } } });

/**
 * Each slice meets one word of `line`, then all is well. "lost": it never arrives. "unheard": it is stored, but the answer is lost.
 * "late": it arrives only after it was sent again. "dropped": the server says yes, and stores nothing. A number is a refusal.
 */
function server({ line = '', direct = 502, reason = '', stored = 0, busy = 0 }) {
  const faults = line.split(' ');
  let kept = file.subarray(0, stored);
  let late = () => {};
  const sent: number[] = [];
  const store = async (slice: Blob, offset: number) => {
    const bytes = Buffer.from(await slice.arrayBuffer());
    if (offset === kept.length) kept = Buffer.concat([kept, bytes]);
  };
  const connection: Connection<string> = {
    async sendDirectly() {
      if (direct !== 200) throw failure(direct, reason);
      return 'whole';
    },
    async append(slice, offset) {
      sent.push(offset / MIB);
      const fault = faults.shift();
      if (fault === 'late') late = () => void store(slice, offset);
      else if (!['lost', 'dropped'].includes(fault ?? '') && !Number(fault)) await store(slice, offset);
      if (fault !== 'late') late();
      if (Number(fault)) throw failure(Number(fault));
      if (fault && fault !== 'dropped') throw failure(504);
    },
    async size() {
      if (busy-- > 0) throw failure(409);
      if (!kept.length) throw failure(404);
      return kept.length;
    },
    finish: async () => (kept.equals(file) ? 'in slices' : 'damaged'),
  };
  return { connection, sent };
}

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

test.each`
  situation                                      | sent               | end
  ${{ direct: 200 }}                             | ${''}              | ${'whole'}
  ${{ direct: 400 }}                             | ${''}              | ${'400'}
  ${{ direct: 413, reason: 'too_large' }}        | ${''}              | ${'413'}
  ${{ direct: 413 }}                             | ${'0 1 2 3'}       | ${'in slices'}
  ${{}}                                          | ${'0 1 2 3'}       | ${'in slices'}
  ${{ line: 'lost lost lost' }}                  | ${'0 0 0 0 1 2 3'} | ${'in slices'}
  ${{ line: 'unheard' }}                         | ${'0 1 2 3'}       | ${'in slices'}
  ${{ line: 'late' }}                            | ${'0 0 1 2 3'}     | ${'in slices'}
  ${{ line: 'lost lost lost lost' }}             | ${'0 0 0 0'}       | ${'504'}
  ${{ line: 'dropped dropped dropped dropped' }} | ${'0 0 0 0'}       | ${'Failed to upload PDF.'}
  ${{ line: '413' }}                             | ${'0'}             | ${'413'}
  ${{ busy: 2 }}                                 | ${'0 1 2 3'}       | ${'in slices'}
  ${{ busy: 9 }}                                 | ${'0'}             | ${'409'}
  ${{ stored: 2 * MIB, isRetry: true }}          | ${'2 3'}           | ${'in slices'}
  ${{ isRetry: true }}                           | ${'0 1 2 3'}       | ${'in slices'}
`('over such a line, $situation, a file ends as "$end"', async ({ situation, sent, end }) => {
  const { connection, sent: slices } = server(situation);
  const ending = transfer(new Blob([file]), connection, situation.isRetry).catch(({ message }) => message);
  await vi.runAllTimersAsync();
  expect([await ending, slices.join(' ')]).toEqual([end, sent]);
});
