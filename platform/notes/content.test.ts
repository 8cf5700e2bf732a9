import { expect } from 'vitest';
import { test as base } from '../testing';

const test = base
  .extend('newNote', ({ ann }) => async (content = 'one') => {
    return (await ann.ask('POST', '/v2/notes', { title: 'A note', slug: 'a-note', content })).body.uuid as string;
  })
  .extend('save', ({ ann }) => (uuid: string, content: unknown, last_version?: unknown) => {
    return ann.ask('PATCH', `/v2/notes/${uuid}/content`, { content, last_version });
  })
  .extend('revisions', ({ ann }) => async (uuid: string) => {
    return (await ann.ask('GET', `/v3/notes/${uuid}/revisions`)).body.note_revisions;
  });

test('a save is taken, repeated or refused by the version that it is based on', async ({ newNote, save, revisions }) => {
  const uuid = await newNote();
  const steps = [
    { content: 'two', last: 1, status: 200, version: 2 },
    // Its answer was lost, so it comes again.
    { content: 'two', last: 1, status: 200, version: 2 },
    { content: 'mine', last: 1, status: 409, id: 'obsolete_note' },
    { content: 'mine', last: 3, status: 400, id: 'invalid_note_version' },
    { content: 'mine', last: '2', status: 400, id: 'invalid_json_field_type' },
    { content: undefined, last: 2, status: 400, id: 'missing_content_field' },
    // An old revision comes back, whatever there is.
    { content: 'one', last: undefined, status: 200, version: 3 },
    { content: '', last: 3, status: 200, version: 4 },
  ];
  for (const { content, last, status, version, id } of steps) {
    const answer = await save(uuid, content, last);
    expect([answer.status, answer.body.version, answer.body.errors?.[0].id]).toEqual([status, version, id]);
    if (status === 200) expect(answer.body.content).toBe(content);
  }
  expect((await revisions(uuid)).map((one: { version: number }) => one.version)).toEqual([4, 3, 2, 1]);
});

test('a text of the longest length is stored, with every character escaped on the way', async ({ ann, newNote, save }) => {
  const uuid = await newNote();
  const longest = '\u0001'.repeat(5_242_880);
  expect((await save(uuid, longest, 1)).status).toBe(200);
  expect((await ann.ask('GET', `/v3/notes/${uuid}`)).body.content === longest).toBe(true);
  expect((await save(uuid, `${longest}!`, 2)).status).toBe(400);
});

test('half a character becomes a replacement once, not a new version with every save', async ({ newNote, save }) => {
  const uuid = await newNote();
  expect((await save(uuid, 'a\ud83d', 1)).body).toMatchObject({ version: 2, content: 'a\ufffd' });
  expect((await save(uuid, 'a\ud83d', 2)).body.version).toBe(2);
});

test('every revision keeps its text through hundreds of edits', async ({ ann, newNote, save, revisions }) => {
  const uuid = await newNote('');
  const texts = [''];
  for (let version = 1; version <= 200; version++) {
    const last = texts[version - 1];
    const at = Math.floor(Math.random() * last.length);
    texts.push(`${last.slice(0, at)}${version}😀${last.slice(at + Math.floor(Math.random() * 3))}`.toWellFormed());
    expect((await save(uuid, texts[version], version)).status).toBe(200);
  }
  for (const { id, version } of await revisions(uuid)) {
    const { content } = (await ann.ask('GET', `/v3/notes/${uuid}/revisions/${id}`)).body;
    expect(content).toBe(texts[version - 1]);
  }
});
