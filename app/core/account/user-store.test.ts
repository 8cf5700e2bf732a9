// @vitest-environment jsdom
import { afterEach, expect, test, vi } from 'vitest';
import { noReply, refusal, testRoot } from '../../root/test-root';

const profile = ({ user }: ReturnType<typeof testRoot>['root']) => [user.gettingUserName, user.userID, user.userName, user.userEmail];

afterEach(() => vi.useRealTimers());

test('signed out, the page goes on at once', () => {
  const { root, server } = testRoot();
  root.user.getUserData();
  expect([profile(root), server.requests]).toEqual([[false, undefined, '', ''], []]);
});

test.each`
  answer                                                | host                                  | seen                                  | refused
  ${{ id: 5, username: 'ann', email: 'a@example.org' }} | ${{}}                                 | ${[false, 5, 'ann', 'a@example.org']} | ${0}
  ${{ id: 5, username: '' }}                            | ${{}}                                 | ${[false, undefined, '', '']}         | ${0}
  ${refusal(503)}                                       | ${{ id: 6, name: 'bob', email: 'b' }} | ${[false, 6, 'bob', 'b']}             | ${0}
  ${refusal(503)}                                       | ${{ id: 6, name: 'bob', email: '' }}  | ${[false, undefined, '', '']}         | ${1}
  ${refusal(503)}                                       | ${undefined}                          | ${[false, undefined, '', '']}         | ${1}
`('the server answers $answer, the host $host', async ({ answer, host, seen, refused }) => {
  const { root, server } = testRoot({ userName: 'old' });
  const dispatched = vi.spyOn(root.errors, 'checkErrorApi').mockReturnValue();
  server.on('GET /v1/user', answer);
  if (host) {
    const ask = (value: unknown) => (tell: (value: unknown) => void) => tell(value);
    root.nativeApi.init({ getUserID: ask(host.id), getUserName: ask(host.name), getUserEmail: ask(host.email) });
  }
  vi.useFakeTimers();
  const got = root.user.getUserData();
  await vi.advanceTimersByTimeAsync(host ? 0 : 10_000);
  await got;
  expect(profile(root)).toEqual(seen);
  expect(dispatched).toHaveBeenCalledTimes(refused);
});

test('a server that restarts does not end the session, a refusal does at once', async () => {
  vi.useFakeTimers();
  const { root, server } = testRoot({ userName: 'ann' });
  const left = vi.spyOn(root.auth, 'loginAccount').mockResolvedValue();
  const answers = [noReply(), refusal(502), { id: 5, username: 'ann', email: 'a@example.org' }, refusal(401)];
  server.on('GET /v1/user', () => answers.shift());
  root.user.getUserData();
  await vi.advanceTimersByTimeAsync(3000);
  expect([profile(root), left.mock.calls.length]).toEqual([[false, 5, 'ann', 'a@example.org'], 0]);
  root.user.getUserData();
  await vi.advanceTimersByTimeAsync(0);
  expect([profile(root), left.mock.calls.length]).toEqual([[false, undefined, '', ''], 1]);
});

test('a hint goes away at once and is reported once', async () => {
  const { root, server } = testRoot({ userName: 'ann' });
  server.on('GET /v1/user/interactions', { pending_interactions: [{ id: 'kivo_insertion', uuid: 'u1' }] });
  server.on('PATCH /v1/user/interactions/u1', { message: 'updated_interaction' });
  await root.user.getUserInteractions();
  expect(root.user.kivoInsertionInteractionIsPending).toBe(true);
  const completed = root.user.completeKivoInsertionInteraction();
  expect(root.user.kivoInsertionInteractionIsPending).toBe(false);
  await completed;
  await root.user.completeKivoInsertionInteraction();
  expect(server.sent('PATCH /v1/user/interactions/u1').map(({ body }) => body)).toEqual([{ status: 'completed' }]);
});
