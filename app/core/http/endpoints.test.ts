// @vitest-environment jsdom
import { expect, test } from 'vitest';
import type { RootStore } from '../../root/root-store';
import { refusal, testRoot } from '../../root/test-root';
import type { RecognitionOptions } from '../hosts/recognition-options';

const stroke = { x: [[1]], y: [[1]] };
const config = {} as RecognitionOptions;
type Body = FormData | { folder_id?: string };
const folderOf = (body: Body) => (body instanceof FormData ? body.get('folder_id') : body.folder_id);

test.each<[address: string, make: (root: RootStore) => Promise<unknown>]>([
  ['/v2/notes', ({ steadyApiNote }) => steadyApiNote.postNotes({ uuid: 'a', title: 'A', slug: 'a', folder_id: 'gone' })],
  ['/v1/kivos/text', ({ apiKivos }) => apiKivos.postTextKivos({ text: 'a', folder_id: 'gone' })],
  ['/v1/kivos/strokes', ({ apiKivos }) => apiKivos.postKivoStrokes(stroke, config, false, false, 'gone')],
  ['/v1/kivos-multipart', ({ apiKivos }) => apiKivos.postKivosMultipart(new Blob(['a']), config, 'gone')],
])('what %s makes in a folder that is gone comes to the top level, where the rest of it is', async (address, make) => {
  const { root, server } = testRoot({ userName: 'ann' });
  server.on(`POST ${address}`, ({ body }: { body: Body }) =>
    folderOf(body) ? refusal(400, 'unknown_folder') : { id: 'made', uuid: 'a', version: 1 },
  );
  expect(await make(root)).toMatchObject({ id: 'made' });
});
