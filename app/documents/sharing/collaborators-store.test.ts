// @vitest-environment jsdom
import { expect, test, vi } from 'vitest';
import { testRoot } from '../../root/test-root';
import { cleanPages } from '../testing/clean-page';

cleanPages();
const editor = (name: string) => ({ user_id: name.length, email: `${name}@example.org` });
const invite = (name: string) => ({ id: `i-${name}`, email: `${name}@example.org` });

function sharedNote() {
  const { root, server } = testRoot({ userName: 'ann' });
  const shared = { editors: [editor('bob'), { email: 'no id' }] as object[], invites: [invite('eve')] as object[] };
  server.on('GET /v3/notes/a/editors', () => ({ editors: shared.editors }));
  server.on('GET /v3/notes/a/invites', () => ({ invites: shared.invites }));
  server.on('GET /v3/note-editors-emails', { editors: ['bob@example.org', 'zoe@example.org'] });
  return { root, server, shared, store: root.collaborators, names: () => root.collaborators.list.map(({ email }) => email.split('@')[0]) };
}

test('newcomers stand on top, and suggestions leave out who is there', async () => {
  const { store, shared, names } = sharedNote();
  store.noteUuid = 'a';
  await store.reload();
  expect([names(), store.suggestions, store.loading]).toEqual([['bob', 'eve'], ['zoe@example.org'], false]);
  shared.invites.push(invite('zoe'));
  await store.reload();
  expect([names(), store.suggestions]).toEqual([['zoe', 'bob', 'eve'], []]);
  expect([store.isCollaboratorExists('BOB@example.org'), store.isCollaboratorExists('nobody')]).toEqual([true, false]);
});

test('who accepts his invitation is an editor at once', async () => {
  const { root, shared, store, names } = sharedNote();
  root.notes.insertOrUpdate(root.notes.getNoteAsQuenloFile({ uuid: 'a', title: 'Plan', slug: 'a', version: 3 }));
  store.noteUuid = 'a';
  await store.reload();
  Object.assign(shared, { invites: [], editors: [...shared.editors, editor('eve')] });
  await root.notes.handleNotesMessage({ channel: '', text: JSON.stringify({ id: 'a', title: 'Plan', version: 3, shared: true }) });
  await vi.waitFor(() => expect(store.list.map((one) => !!one.editor)).toEqual([true, true]));
  expect(names()).toEqual(['bob', 'eve']);
});

test('an invitation that was accepted while it is taken back takes the editor along', async () => {
  const { root, server, shared, store, names } = sharedNote();
  store.noteUuid = 'a';
  await store.reload();
  server.on('DELETE /v3/notes/a/invites/i-eve', () => {
    shared.invites = [];
    shared.editors.push({ user_id: 33, email: 'eve@example.org' });
    return { message: 'deleted_note_editor_invite' };
  });
  server.on('DELETE /v3/notes/a/editors/33', () => {
    shared.editors.pop();
    return { message: 'deleted_note_editor' };
  });
  store.setRemoving('eve@example.org');
  expect([root.modal.isRemoveMemberOpen, store.removingEmail]).toEqual([true, 'eve@example.org']);
  expect([await store.remove(), names()]).toEqual([true, ['bob']]);
  expect(await store.remove('eve@example.org')).toBe(false);
});

test('who is about to be removed still is when somebody else accepts his invitation meanwhile', async () => {
  const { root, server, store, shared, names } = sharedNote();
  store.setNoteUuid('a');
  await vi.waitFor(() => expect(names()).toEqual(['bob', 'eve']));
  server.on('DELETE /v3/notes/a/editors/3', () => {
    shared.editors = shared.editors.slice(1);
    return { message: 'deleted_note_editor' };
  });
  store.setRemoving('bob@example.org');
  Object.assign(shared, { invites: [], editors: [...shared.editors, editor('eve!')] });
  await store.reload(false);
  await root.uiStore.onAcceptRemoveMember();
  expect(names()).toEqual(['eve!']);
  // The question goes with its note.
  store.setRemoving('eve!@example.org');
  store.setNoteUuid('next');
  expect([root.modal.isRemoveMemberOpen, store.removingEmail]).toEqual([false, '']);
});

test('taking an invitation back leaves the editors of the next note alone', async () => {
  const { server, store, names } = sharedNote();
  store.noteUuid = 'a';
  await store.reload();
  server.on('GET /v3/notes/next/editors', { editors: [editor('eve')] });
  server.on('GET /v3/notes/next/invites', { invites: [] });
  server.on('DELETE /v3/notes/a/invites/i-eve', () => {
    store.setNoteUuid('next');
    return { message: 'deleted_note_editor_invite' };
  });
  expect([await store.remove('eve@example.org'), names()]).toEqual([true, ['eve']]);
  expect(server.requests.filter(({ method }) => method === 'DELETE')).toHaveLength(1);
});

test('the people of a note that is left behind are not shown for the next one', async () => {
  const { server, store, names } = sharedNote();
  let answer = (_reply: object) => {};
  const reply = new Promise((given) => {
    answer = given;
  });
  server.on('GET /v3/notes/old/editors', reply);
  server.on('GET /v3/notes/old/invites', { invites: [] });
  store.noteUuid = 'old';
  const late = store.reload();
  store.setNoteUuid('a');
  answer({ editors: [editor('mallory')] });
  await late;
  await store.reload();
  expect(names()).toEqual(['bob', 'eve']);
});
