import { expect, test, vi } from 'vitest';

vi.mock('./engine', () => {
  throw new Error('lost on the way');
});

test('the page hears once that the engine was lost, however many messages wait', async () => {
  const report = vi.fn();
  const worker: { onmessage?: (message: { data: null }) => void } = {};
  vi.stubGlobal('self', worker);
  vi.stubGlobal('reportError', report);
  await import('./render-worker');
  for (const data of [null, null]) worker.onmessage?.({ data });
  await vi.waitFor(() => expect(report).toHaveBeenCalled());
  await new Promise((done) => setTimeout(done));
  expect(report).toHaveBeenCalledTimes(1);
});
