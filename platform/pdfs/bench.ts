import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { searchInPdfs } from '../search/pdf-search';
import { Store } from '../store/store';
import { openPdf } from './open-pdf';
import { storePageText } from './page-texts';
import { type Reading, readPages } from './reading/read-pages';

const ROUNDS = 20;
const PAGES = 10_000;

/** The middle times of two things done in turn, so that whatever else the machine does slows both. */
async function compare(name: string, ours: () => Promise<unknown>, other: () => Promise<unknown>) {
  const times: [number[], number[]] = [[], []];
  for (let round = 0; round < ROUNDS; round++)
    for (const [i, once] of [ours, other].entries()) {
      const start = performance.now();
      await once();
      times[i].push(performance.now() - start);
    }
  const [value, yardstick] = times.map((all) => all.sort((a, b) => a - b)[all.length >> 1]);
  return { name, value, yardstick, ratio: value / yardstick };
}

async function readingSpeed() {
  const pdf = await openPdf(fileURLToPath(new URL('./testing/paper.pdf', import.meta.url)));
  const formulas = { inline: ['$', '$'], display: ['$$', '$$'], tags: true, typesets: () => true } as const;
  const reading: Reading = { pages: [1, 2], formulas, sections: 'preserve', picture: () => '' };
  const read = async () => {
    for await (const _page of readPages(pdf, reading));
  };
  const textAlone = async () => {
    for (const page of reading.pages) await (await pdf.getPage(page)).getTextContent();
  };
  const speed = await compare('reading two pages with formulas, ms (their plain text alone)', read, textAlone);
  await pdf.destroy();
  return speed;
}

async function searchSpeed() {
  const folder = mkdtempSync(join(tmpdir(), 'kivo-bench-'));
  const store = new Store(folder);
  const now = new Date().toISOString();
  store.run("INSERT INTO users (username, email, password, created_at) VALUES ('ann', 'ann', '', :now)", { now });
  store.run(
    `INSERT INTO pdfs (id, user_id, input_file, status, images_id, num_pages, page_ranges, total_pages, created_at, modified_at)
     VALUES ('long', 1, 'long.pdf', 'completed', 'long', 1, '[]', 1, :now, :now)`,
    { now },
  );
  const region = { top_left_x: 0, top_left_y: 0, width: 1, height: 1 };
  store.transaction(() => {
    for (let page = 1; page <= PAGES; page++) {
      const lines = Array.from(
        { length: 40 },
        (_, i) => `Line ${i} of page ${page} tells of ${(page * 7919 + i * 104729).toString(36)} waves. `,
      );
      const record = { page, image_id: '', page_width: 1, page_height: 1 };
      storePageText(store, 'long', { ...record, lines: lines.map((text) => ({ text, font_size: 1, region })) });
    }
  });
  const find = () => searchInPdfs(store, 1, 'line 7 of page 77');
  const readAll = async () =>
    store.all<{ text: string }>('SELECT text FROM pdf_pages').filter(({ text }) => /line 7 of page 77/i.test(text));
  const speed = await compare('finding words in 10,000 pages of PDFs, ms (reading through them)', find, readAll);
  store.close();
  rmSync(folder, { recursive: true, force: true });
  return speed;
}

export const bench = async () => [await readingSpeed(), await searchSpeed()];
