// @vitest-environment jsdom
import { expect, test, vi } from 'vitest';
import { noReply, Reply, testRoot } from '../../root/test-root';
import { cleanPages, pass } from '../testing/clean-page';

cleanPages();

test.each`
  answer                | online
  ${new Reply(200, {})} | ${true}
  ${new Reply(204)}     | ${false}
  ${new Reply(503)}     | ${false}
  ${noReply}            | ${false}
`('the probe answered $answer.status means online: $online', async ({ answer, online }) => {
  vi.useFakeTimers();
  const { root, server } = testRoot({ userName: 'ann' });
  const { detector, emitter, errors } = root;
  const reconnects = vi.spyOn(emitter, 'reconnectNow');
  server.on('GET /v1/health', answer);
  detector.onDetectorDidMount();
  for (const before of [true, false]) {
    if (before) detector.setOnline();
    else dispatchEvent(new Event('offline'));
    errors.isServerError = true;
    await pass(5000);
    // Only the way back online lifts the lock of a server error and hurries the lost connection.
    const isBack = online && !before;
    expect([detector.isOnline, errors.isServerError, reconnects.mock.calls.length]).toEqual([online, !isBack, isBack ? 1 : 0]);
  }
  detector.onDetectorWillUnmount();
  await pass(20_000);
  expect(server.sent('GET /v1/health')).toHaveLength(2);
});

test('a server error locks the page until its text could be read and the server answers', async () => {
  vi.useFakeTimers();
  const { root, server } = testRoot({ userName: 'ann' });
  const { detector, errors } = root;
  server.on('GET /v1/health', new Reply(200, {}));
  detector.onDetectorDidMount();
  await pass(4900);
  errors.isServerError = true;
  await pass(200);
  expect(errors.isServerError).toBe(true);
  await pass(5000);
  expect(errors.isServerError).toBe(false);
  detector.onDetectorWillUnmount();
});
