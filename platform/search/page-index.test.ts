import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import Database from 'better-sqlite3';
import { expect, test } from 'vitest';
import { storePageText } from '../pdfs/page-texts';
import { migrations } from '../store/migrations';
import { Store } from '../store/store';
import { indexPages } from './page-index';
import { searchInPdfs } from './pdf-search';

/** A data folder of the time when the index knew no accents, with a PDF of six pages. */
function oldFolder() {
  const folder = mkdtempSync(join(tmpdir(), 'kivo-'));
  const db = new Database(join(folder, 'kivo.db'));
  for (const step of migrations.slice(0, 4)) db.exec(step);
  db.exec(`
    PRAGMA user_version = 4;
    INSERT INTO users (username, email, password, created_at) VALUES ('ann', 'ann', '', '');
    INSERT INTO pdfs (id, user_id, input_file, status, images_id, num_pages, page_ranges, total_pages, created_at, modified_at)
      VALUES ('a', 1, 'a.pdf', 'completed', 'a', 6, '[]', 6, '', '');
    INSERT INTO pdf_pages (pdf_id, page, text, lines)
      SELECT 'a', value, 'Poincaré', '{"width":1,"height":1,"lines":[[0,0,0,1,1]]}' FROM json_each('[1,2,3,4,5,6]');
  `);
  db.close();
  return folder;
}

test('an update indexes the pages anew while people search, add and delete, whatever ends it meanwhile', async () => {
  const folder = oldFolder();
  const open = () => new Store(folder);
  const found = async () => (await searchInPdfs(store, 1, 'poincare')).map(({ page }) => page);
  const index = (pages: number) => indexPages(store, () => pages-- > 0);

  let store = open();
  expect(await found()).toEqual([1, 2, 3, 4, 5, 6]);
  await index(3);
  store.close();
  store = open();
  // One that is indexed, one that isn't, and the last, whose place in the table is taken by the next page.
  store.run('DELETE FROM pdf_pages WHERE page IN (2, 5, 6)');
  const line = { text: 'Poincaré', font_size: 10, region: { top_left_x: 0, top_left_y: 0, width: 1, height: 1 } };
  storePageText(store, 'a', { page: 7, image_id: '', page_width: 1, page_height: 1, lines: [line] });
  expect(await found()).toEqual([1, 3, 4, 7]);
  await index(Number.POSITIVE_INFINITY);
  expect(store.all('SELECT * FROM pages_to_index')).toEqual([]);
  expect(await found()).toEqual([1, 3, 4, 7]);
  // Refused when anything is missing in the index, or there twice.
  store.run("INSERT INTO pdf_words (pdf_words, rank) VALUES ('integrity-check', 1)");
  store.close();
  rmSync(folder, { recursive: true });
});
