// @vitest-environment jsdom
import { expect, test } from 'vitest';
import { noReply, refusal, testRoot } from '../../root/test-root';
import { cleanPages } from '../testing/clean-page';

cleanPages();
const id = '3f8c1a52-1111-4222-8333-444455556666';

test.each`
  name               | byId            | asked
  ${`my-note-${id}`} | ${{ uuid: id }} | ${[`/v3/notes/${id}`]}
  ${'my-note'}       | ${refusal(404)} | ${['/v3/notes/my-note', '/v2/notes/my-note']}
  ${'my-note'}       | ${refusal(503)} | ${['/v3/notes/my-note']}
  ${'my-note'}       | ${noReply}      | ${['/v3/notes/my-note']}
`('the note "$name" is asked for at $asked', async ({ name, byId, asked }) => {
  const { root, server } = testRoot({ userName: 'ann' });
  server.on(`GET ${asked[0]}`, byId);
  await root.steadyApiNote.getNote(name).catch(() => {});
  expect(server.requests.map(({ path }) => path)).toEqual(asked);
});

test('the desktop application gets a copy of everything', async () => {
  const { root, server } = testRoot({ userName: 'ann' });
  const copies: unknown[] = [];
  const keep =
    (what: string) =>
    (...values: unknown[]) =>
      copies.push([what, ...values.filter((value) => typeof value !== 'function')]);
  root.offlineNotesApi.init({ saveNote: keep('save'), patchNoteByUuid: keep('patch'), deleteNoteByUuid: keep('delete') });
  const record = { uuid: 'a', title: 'A', slug: 'a', version: 2 };
  server.on('PATCH /v2/notes/a', record).on('PATCH /v2/notes/a/content', record).on('POST /v2/notes', record);
  server.on('DELETE /v2/notes/a', { message: 'deleted_note' }).on('DELETE /v2/notes/b', { message: 'not now' });
  const api = root.steadyApiNote;
  await api.postNotes({ title: 'A', slug: 'a' });
  await api.patchNoteByUuid('a', { title: 'A' });
  await api.patchNoteContentByUuid('a', { content: 'T', client_id: 'c', username: 'ann', last_version: 1 });
  await api.deleteNoteByUuid('a');
  await api.deleteNoteByUuid('b');
  const sent = { content: 'T', client_id: 'c', username: 'ann', last_version: 1 };
  expect(copies).toEqual([
    ['save', record],
    ['patch', 'a', { ...record, fields_modified_offline: false }],
    ['patch', 'a', { ...sent, ...record, content_modified_offline: false }],
    ['delete', 'a'],
  ]);
});
