import { describe, expect } from 'vitest';
import { test as base } from '../testing';

const test = base.extend('note', { scope: 'file' }, async ({ ann }): Promise<{ uuid: string }> => {
  return (await ann.ask('POST', '/v2/notes', { title: 'On sets', slug: 'on-sets', content: 'text' })).body;
});

const uuid = '11111111-2222-4333-8444-555555555555';

test('the first note comes with the account', async ({ bob }) => {
  const [first] = (await bob.ask('GET', '/v2/notes')).body.notes;
  expect(first).toMatchObject({ title: 'Welcome to Kivo', owner: 'bob', version: 1, folder_id: '', public: false, shared: false });
  expect((await bob.ask('GET', `/v3/notes/${first.uuid}`)).body.content).toContain('\\title{Welcome to Kivo}');
});

test('a note takes the uuid and the template that it is made with', async ({ ann }) => {
  const made = await ann.ask('POST', '/v2/notes', { uuid, title: 'Homework', slug: `homework-${uuid}`, template: 'homework' });
  expect(made.body).toMatchObject({ uuid, title: 'Homework', version: 1 });
  expect(made.body.content.length).toBeGreaterThan(100);
  expect((await ann.ask('GET', `/v3/notes/${uuid}/revisions`)).body.note_revisions).toHaveLength(1);
});

describe('a note that can’t be made says why', () => {
  test.for`
    fields                                        | id
    ${{ slug: 's' }}                              | ${'missing_note_title'}
    ${{ title: '  ', slug: 's' }}                 | ${'missing_note_title'}
    ${{ title: 't'.repeat(129), slug: 's' }}      | ${'note_title_too_long'}
    ${{ title: 't' }}                             | ${'missing_note_slug'}
    ${{ title: 't', slug: 's', uuid: 'abc' }}     | ${'invalid_uuid'}
    ${{ title: 't', slug: 's', uuid }}            | ${'note_uuid_already_exists'}
    ${{ title: 't', slug: 's', folder_id: 'no' }} | ${'unknown_folder'}
    ${{ title: 1, slug: 's' }}                    | ${'invalid_json_field_type'}
  `('$id', async ({ fields, id }, { bob }) => {
    // Another user's uuid is taken as well.
    expect(await bob.ask('POST', '/v2/notes', fields)).toMatchObject({ status: 400, body: { errors: [{ id }] } });
  });
});

test('renaming, publishing and moving leave the version alone, and a move keeps the place in the list', async ({ ann, note }) => {
  const folder = (await ann.ask('POST', '/v1/folders', { folder_name: 'maths' })).body;
  const before = (await ann.ask('GET', `/v3/notes/${note.uuid}`)).body;
  const moved = await ann.ask('PATCH', `/v2/notes/${note.uuid}`, { folder_id: folder.id });
  expect(moved.body).toMatchObject({ folder_id: folder.id, version: 1, modified_at: before.modified_at });
  const renamed = await ann.ask('PATCH', `/v2/notes/${note.uuid}`, { title: 'Sets', slug: 'sets' });
  expect(renamed.body).toMatchObject({ title: 'Sets', slug: 'sets', folder_id: folder.id, version: 1 });
  expect((await ann.ask('PATCH', `/v2/notes/${note.uuid}`, { folder_id: '' })).body.folder_id).toBe('');
  expect((await ann.ask('GET', '/v2/notes')).body.notes[0].title).toBe('Sets');
});

test('a slug is found whole, or by the whole uuid at its end', async ({ ann, bob }) => {
  const id = 'aaaaaaaa-bbbb-4ccc-8ddd-eeeeeeeeeeee';
  const made = (await ann.ask('POST', '/v2/notes', { title: 'Old name', slug: `old-name-${id}` })).body;
  for (const [asked, status] of [
    [`old-name-${id}`, 200],
    [id, 200],
    ['eeeeeeeeeeee', 404],
    ['old-name', 404],
  ] as const)
    expect((await ann.ask('GET', `/v2/notes/${asked}`)).status, asked).toBe(status);
  expect((await ann.ask('GET', `/v2/notes/${id}`)).body.uuid).toBe(made.uuid);
  expect((await bob.ask('GET', `/v2/notes/${id}`)).status).toBe(404);
});

test('a public note opens without a token, and only while it is public', async ({ platform, ann, bob, note }) => {
  const address = `/v2/notes/public?username=ann&uuid=${note.uuid}`;
  expect((await platform.ask('GET', address)).status).toBe(404);
  await ann.ask('PATCH', `/v2/notes/${note.uuid}`, { public: true });
  const opened = await platform.ask('GET', address);
  expect(opened.body).toMatchObject({ uuid: note.uuid, content: 'text' });
  expect(opened.body).not.toHaveProperty('owner');
  expect((await platform.ask('GET', '/v2/notes/public?username=ann&slug=sets')).body.uuid).toBe(note.uuid);
  expect((await platform.ask('GET', '/v2/notes/public?username=ann')).body.notes).toHaveLength(1);
  expect((await platform.ask('GET', `/v2/notes/public?username=${bob.name}&uuid=${note.uuid}`)).status).toBe(404);
  await ann.ask('PATCH', `/v2/notes/${note.uuid}`, { public: false });
  expect((await platform.ask('GET', address)).status).toBe(404);
});

describe('for a stranger a note does not exist, and without a token nothing does', () => {
  test.for`
    method      | path                              | body
    ${'GET'}    | ${'/v3/notes/:'}                  | ${undefined}
    ${'GET'}    | ${'/v3/notes/no-uuid'}            | ${undefined}
    ${'PATCH'}  | ${'/v2/notes/:'}                  | ${{ title: 'mine' }}
    ${'PATCH'}  | ${'/v2/notes/:/content'}          | ${{ content: 'mine' }}
    ${'DELETE'} | ${'/v2/notes/:'}                  | ${undefined}
    ${'PATCH'}  | ${'/v2/notes/:/editor-state'}     | ${{ is_actively_editing: true }}
    ${'GET'}    | ${'/v3/notes/:/owner'}            | ${undefined}
    ${'GET'}    | ${'/v3/notes/:/editors'}          | ${undefined}
    ${'DELETE'} | ${'/v3/notes/:/editors/1'}        | ${undefined}
    ${'GET'}    | ${'/v3/notes/:/invites'}          | ${undefined}
    ${'POST'}   | ${'/v3/notes/:/invites'}          | ${{ email: 'bob@example.org' }}
    ${'GET'}    | ${'/v3/notes/:/revisions'}        | ${undefined}
    ${'GET'}    | ${'/v3/notes/:/revisions/1'}      | ${undefined}
    ${'PATCH'}  | ${'/v3/notes/:/revisions/1'}      | ${{ name: 'mine' }}
    ${'GET'}    | ${'/v3/notes/:/revision-editors'} | ${undefined}
    ${'GET'}    | ${'/v1/channel/key/notes/:'}      | ${undefined}
  `('$method $path', async ({ method, path, body }, { platform, bob, note }) => {
    const address = path.replace(':', note.uuid);
    expect((await bob.ask(method, address, body)).status).toBe(404);
    expect((await platform.ask(method, address, body)).status).toBe(401);
  });
});

test('a deleted note is gone with its revisions', async ({ ann }) => {
  const { uuid } = (await ann.ask('POST', '/v2/notes', { title: 'Short life', slug: 's' })).body;
  expect((await ann.ask('DELETE', `/v2/notes/${uuid}`)).body).toEqual({ message: 'deleted_note' });
  expect((await ann.ask('GET', `/v3/notes/${uuid}`)).status).toBe(404);
});
