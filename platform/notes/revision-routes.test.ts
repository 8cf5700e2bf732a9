import { expect } from 'vitest';
import { test } from '../testing';

test('a revision gets, keeps and loses its name', async ({ ann }) => {
  const { uuid } = (await ann.ask('POST', '/v2/notes', { title: 'A', slug: 'a' })).body;
  const revision = async () => (await ann.ask('GET', `/v3/notes/${uuid}/revisions`)).body.note_revisions[0];
  const { id } = await revision();
  const rename = (name: string) => ann.ask('PATCH', `/v3/notes/${uuid}/revisions/${id}`, { name });
  expect((await rename('draft')).status).toBe(200);
  expect((await rename(` ${'x'.repeat(100)}`)).body.errors.map((error: { id: string }) => error.id)).toEqual([
    'revision_name_too_long',
    'revision_name_not_trimmed',
  ]);
  expect((await revision()).name).toBe('draft');
  await rename('');
  expect((await revision()).name).toBeNull();
});
