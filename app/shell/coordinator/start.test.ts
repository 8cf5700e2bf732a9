// @vitest-environment jsdom
import { beforeEach, expect, test, vi } from 'vitest';
import { setCookie } from '../../core/account/cookies';
import { appHistory } from '../../core/router/app-history';
import { noReply, refusal, testRoot } from '../../root/test-root';

const note = { uuid: '5d5e4c5a-0000-4000-8000-000000000001', title: 'Waves', slug: 'waves', owner: 'ann', version: 1 };
const EDIT = `/ann/notes/${note.uuid}/edit`;

beforeEach(async () => {
  localStorage.clear();
  appHistory.guard(() => true);
  await appHistory.push('/');
});

function start() {
  const started = testRoot({ userName: 'ann' });
  started.server
    .on('GET /v2/notes', { notes: [note] })
    .on('GET /v1/kivos', { kivos: [] })
    .on('GET /v1/pdfs', { pdfs: [] })
    .on('GET /v1/folders', [])
    .on('GET /v1/channel/key', {
      key: 'k',
      channel: 'a',
      channel_pdfs: 'b',
      channel_conversions: 'c',
      channel_notes: 'd',
      channel_folders: 'e',
    });
  started.root.errors.alertError = vi.fn();
  return started;
}
const openRoot = (root: ReturnType<typeof start>['root']) => root.uiStore.onMainLayoutDidMount(undefined, undefined, undefined, false);

test.each`
  last                          | opens
  ${EDIT}                       | ${EDIT}
  ${`${EDIT}?from_home=1`}      | ${EDIT}
  ${'/ann/notes/gone/edit'}     | ${'/home'}
  ${EDIT.replace('ann', 'bob')} | ${'/home'}
  ${'/ann/articles/a/edit'}     | ${'/home'}
  ${'/home?q=matrix'}           | ${'/home?q=matrix'}
  ${'/search'}                  | ${'/home?q='}
  ${null}                       | ${'/home'}
`('after $last the application opens $opens', async ({ last, opens }) => {
  if (last) localStorage.setItem('lastOpenedPageURL', last);
  const { root, server } = start();
  await openRoot(root);
  expect(appHistory.address()).toBe(opens);
  expect(root.loaders.isMainLoading).toBe(false);
  expect(server.sent('GET /v2/notes')).toHaveLength(1);
  expect(root.errors.alertError).not.toHaveBeenCalled();
});

test.each`
  asked                  | askedBy              | opens
  ${'/bob/notes/n/edit'} | ${''}                | ${'/bob/notes/n/edit'}
  ${'/bob/notes/n'}      | ${'ann@example.org'} | ${'/bob/notes/n'}
  ${'/bob/notes/n/edit'} | ${'eve@example.org'} | ${'/'}
  ${'/home?q=x'}         | ${'ann@example.org'} | ${'/'}
`('ann signs in after "$askedBy" was sent away from $asked', async ({ asked, askedBy, opens }) => {
  const before = start();
  before.root.user.userEmail = askedBy;
  await appHistory.replace(asked);
  const assign = vi.fn();
  const { origin, pathname, search } = location;
  vi.stubGlobal('location', { origin, pathname, search, assign });
  await before.root.auth.loginAccount();
  vi.unstubAllGlobals();
  expect(assign).toHaveBeenCalledWith(`${origin}/id/login?return_to=${encodeURIComponent(origin)}`);
  setCookie('quenlo_email', 'ann@example.org');
  for (const first of [opens, '/']) {
    await appHistory.replace('/');
    start().root.onAppConstruction();
    expect(appHistory.address()).toBe(first);
  }
});

test('the page comes up though a list is missing, and says so', async () => {
  localStorage.setItem('lastOpenedPageURL', EDIT);
  const { root, server } = start();
  server.on('GET /v2/notes', refusal(500, 'broken'));
  await openRoot(root);
  expect(appHistory.address()).toBe('/home');
  expect(root.loaders.isMainLoading).toBe(false);
  expect(root.errors.alertError).toHaveBeenCalledOnce();
});

test('a list that did not come for a lost line is asked for again', async () => {
  const { root, server } = start();
  let isAway = true;
  server.on('GET /v2/notes', () => (isAway ? noReply() : { notes: [note] }));
  server.on('GET /v1/health', () => {
    isAway = false;
  });
  await root.uiStore.onMainLayoutDidMount(undefined, undefined, undefined, true);
  expect(root.notes.notesListLength).toBe(1);
});

test.each`
  state        | asks
  ${'clean'}   | ${undefined}
  ${'unsaved'} | ${'There are unsaved changes in the note that will be lost.'}
  ${'saving'}  | ${'There are unsaved changes in the note that will be lost.'}
`('closing the window with a $state text', ({ state, asks }) => {
  const { root } = start();
  root.uiStore.currentData.documentSaveState = state;
  const event = new Event('beforeunload', { cancelable: true });
  expect(root.uiStore.onBeforeUnload(event)).toBe(asks);
  expect(event.defaultPrevented).toBe(!!asks);
});
