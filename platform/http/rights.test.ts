import { expect, vi } from 'vitest';
import { simplePdf } from '../pdfs/testing/simple-pdf';
import { test as base, routesOf } from '../testing';

/** Everybody may ask these. What some of them show is known only by an address that nobody can guess. */
const open =
  /^(\*|\/(id\b|articles\/|instance-host|overleaf|parlith-site|sales-form|v1\/(health|user\/login|export\/projects|pdf-images|kivo-pictures)|v2\/notes\/public).*)$/;

const test = base.extend('closed', ({ platform }) => () => {
  return routesOf(platform.http).filter(([, address]) => !open.test(address));
});

/** What stands for a parameter of an address, by what is before it. */
let things: Record<string, string>;
test.beforeAll(async ({ platform, ann }) => {
  const make = async (address: string, body: object) => (await ann.ask('POST', address, body)).body;
  const folder = (await make('/v1/folders', { folder_name: 'Secret' })).id;
  const { uuid } = await make('/v2/notes', { title: 'Secret', slug: 'secret', content: 'secret', folder_id: folder });
  await make(`/v3/notes/${uuid}/invites`, { email: 'secret@example.org' });
  const [revision] = (await ann.ask('GET', `/v3/notes/${uuid}/revisions`)).body.note_revisions;
  const [invite] = (await ann.ask('GET', `/v3/notes/${uuid}/invites`)).body.invites;
  const kivo = await make('/v1/kivos/strokes', { strokes: { x: [[0, 50]], y: [[0, 50]] }, live_drawing_client_id: 'a', skip_ocr: true });
  await ann.ask('PATCH', `/v1/kivos/${kivo.id}`, { title: 'Secret' });
  const { article } = await make('/parlith/v1/articles', { title: 'Secret', qmd: 'secret' });
  await make('/v4/search', { query: 'secret' });
  const [{ info }] = (await ann.ask('GET', '/v4/search')).body.searches;
  const [interaction] = (await ann.ask('GET', '/v1/user/interactions')).body.pending_interactions;
  const upload = '0f8fad5b-d9cb-469f-a165-70867728950e';
  const slice = { payload: simplePdf([['secret']]), headers: { authorization: ann.token, 'content-type': 'application/octet-stream' } };
  await platform.http.inject({ method: 'POST', url: `/v1/temp_files/${upload}/content`, ...slice });
  const form = new FormData();
  form.set('temp_file_uuid', upload);
  const { id } = (await make('/v1/pdfs', form)).pdf;
  await vi.waitFor(async () => expect((await ann.ask('GET', `/v1/pdfs/${id}`)).body.pdf.status).toBe('completed'), 50_000);
  await make('/v1/conversions', { pdf_uuid: id, formats: { md: true } });
  await vi.waitFor(async () => expect((await ann.ask('GET', `/v1/conversions/${id}/md`)).status).toBe(200), 50_000);
  things = {
    ...{
      folders: folder,
      notes: uuid,
      revisions: revision.id,
      invites: invite.id,
      editors: '1',
      kivos: kivo.id,
      pdfs: id,
      conversions: id,
    },
    ...{ articles: article.public_id, search: info.search_id, interactions: interaction.uuid, temp_files: upload },
  };
});

test('nobody gets an answer without a sign-in, except where all may', async ({ platform, closed }) => {
  expect(closed().length).toBeGreaterThan(50);
  for (const [method, address] of closed())
    expect([method, address, (await platform.ask(method, address)).status]).toEqual([method, address, 401]);
});

test('no route shows, changes or deletes what belongs to somebody else', async ({ ann, bob, closed }) => {
  const look = async () => {
    const { notes, pdfs, kivos, folders, conversions, articles } = things;
    const addresses =
      `/v2/notes /v3/notes/${notes} /v3/notes/${notes}/invites /v3/notes/${notes}/editors /v3/notes/${notes}/revisions /v1/folders
/v1/folders/${folders} /v1/kivos /v1/kivos/${kivos}/strokes /v1/pdfs /v1/pdfs/${pdfs}/qmd /v1/conversions/${conversions} /v4/search
/v1/user/interactions /parlith/v1/articles /parlith/v1/articles/${articles}`.split(/\s+/);
    return Promise.all(addresses.map(async (address) => [address, (await ann.ask('GET', address)).body]));
  };
  const before = await look();
  const { folders, pdfs, kivos, search } = things;
  const body = {
    ...{ title: 'x', name: 'x', text: 'x', latex: 'x', content: 'x', qmd: 'x', input_file: 'x', folder_name: 'x', status: 'completed' },
    ...{
      last_version: 1,
      is_actively_editing: true,
      session_completed: true,
      public: true,
      email: 'bob@example.org',
      image: 'x',
      slug: 'x',
    },
    ...{ folder_id: folders, parent_id: folders, pdf_uuid: pdfs, formats: { md: true }, strokes: { x: [[1]], y: [[1]] } },
  };
  for (const [method, address] of closed()) {
    // The first two name no document that could be somebody's, and take seconds. After a logout Bob would be refused everywhere.
    if (/solve|export\/pdf|logout/.test(address)) continue;
    const theirs = address.replace(/([\w-]+)\/:\w+/g, (_, kind: string) => `${kind}/${things[kind] ?? kind}`);
    const query = method === 'DELETE' ? `?kivo_ids=${kivos}&search_ids=${search}` : '';
    const reply = await bob.ask(method, theirs + query, method === 'GET' || method === 'DELETE' ? undefined : body);
    expect(reply.status, `${method} ${theirs}`).toBeLessThan(500);
    expect(JSON.stringify(reply.body), `${method} ${theirs}`).not.toMatch(/secret/i);
  }
  expect(await look()).toEqual(before);
});
