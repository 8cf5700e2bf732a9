import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { type Person, testPlatform } from '../testing';
import { simplePdf } from './testing/simple-pdf';

let platform: Awaited<ReturnType<typeof testPlatform>>;
let ann: Person;
let bob: Person;
beforeAll(async () => {
  platform = await testPlatform();
  [ann, bob] = await Promise.all(['ann', 'bob'].map(platform.signUp));
});
afterAll(() => platform.close());

const pages = simplePdf(Array.from({ length: 12 }, (_, i) => [`This is page ${i + 1}.`]));

async function upload(person: Person, fields: Record<string, string | Buffer<ArrayBuffer>>) {
  const form = new FormData();
  for (const [name, value] of Object.entries(fields)) form.append(name, typeof value === 'string' ? value : new File([value], 'a.pdf'));
  const request = new Request('http://localhost', { method: 'POST', body: form });
  const reply = await platform.http.inject({
    method: 'POST',
    url: '/v1/pdfs',
    payload: Buffer.from(await request.arrayBuffer()),
    headers: { authorization: person.token, 'content-type': request.headers.get('content-type') as string },
  });
  return { status: reply.statusCode, body: reply.json() };
}
const uploaded = async (person: Person, options: object = {}) =>
  (await upload(person, { file: pages, options_json: JSON.stringify(options) })).body.pdf;
const completed = (person: Person, id: string) =>
  vi.waitFor(
    async () => {
      const { pdf } = (await person.ask('GET', `/v1/pdfs/${id}`)).body;
      expect(pdf.status).toBe('completed');
      return pdf;
    },
    { timeout: 20_000, interval: 50 },
  );

test('an uploaded PDF is read, and all that it gives can be asked for by its owner alone', async () => {
  const loaded = await uploaded(ann, { filename: 'Report.pdf', page_ranges: '11-, 2-3, 3' });
  expect(loaded).toMatchObject({ input_file: 'Report.pdf', status: 'loaded', num_pages_pdf: 12, total_pages: 4, folder_id: '' });
  expect(loaded.page_ranges).toEqual([
    [2, 3],
    [11, 12],
  ]);
  const pdf = await completed(ann, loaded.id);
  expect(pdf).toMatchObject({ completed_pages: 4, output_formats: { qmd: `/v1/pdfs/${pdf.id}/qmd` } });
  const original = await platform.http.inject({ url: `/v1/pdfs/${pdf.id}/pdf`, headers: { authorization: ann.token } });
  expect(original.rawPayload.equals(pages)).toBe(true);

  const image = await platform.http.inject(`/v1/pdf-images/${pdf.ocr_pdf_id}-02.jpg`);
  expect(image.rawPayload.toString('hex', 0, 3)).toBe('ffd8ff');
  expect((await platform.http.inject(`/v1/pdf-images/${pdf.ocr_pdf_id}-13.jpg`)).statusCode).toBe(404);
  for (const rest of ['', '/qmd', '/pdf', '/lines.qmd.json']) expect((await bob.ask('GET', `/v1/pdfs/${pdf.id}${rest}`)).status).toBe(404);
});
