// @vitest-environment jsdom
import { act, render } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { LoadMoreRow } from './load-more-row';

test('a page that fails is asked for after longer and longer pauses, the next one at once', async () => {
  vi.useFakeTimers();
  vi.spyOn(console, 'error').mockImplementation(() => {});
  // In sight all the time.
  vi.stubGlobal(
    'IntersectionObserver',
    class {
      isOn = true;
      constructor(readonly tell: (seen: { isIntersecting: boolean }[]) => void) {}
      observe() {
        setTimeout(() => this.isOn && this.tell([{ isIntersecting: true }]));
      }
      disconnect() {
        this.isOn = false;
      }
    },
  );
  const asked: number[] = [];
  const start = Date.now();
  const load = vi.fn(async () => {
    asked.push(Math.round((Date.now() - start) / 1000));
    if (asked.length < 5) throw new Error('refused');
    if (asked.length === 6) await new Promise(() => {});
  });
  render(<LoadMoreRow isLoading={false} load={load} />);
  for (let step = 0; step < 100; step++) await act(() => vi.advanceTimersByTimeAsync(200));
  expect(asked).toEqual([0, 1, 3, 7, 15, 15]);
});
