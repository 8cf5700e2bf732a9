import { turns } from '../jobs/turns';
import type { Store } from '../store/store';

/** The pages of PDFs that wait for the index. A search reads them all. */
export const notIndexed = 'SELECT id FROM pages_to_index';

/** Indexes one of the pages that an update of the platform has left to it. Gives false when there is none. */
const indexNext = (store: Store): boolean =>
  store.transaction(() => {
    const next = store.get<{ id: number }>('DELETE FROM pages_to_index WHERE id = (SELECT min(id) FROM pages_to_index) RETURNING id');
    if (next) store.run('INSERT INTO pdf_words (rowid, text) SELECT id, text FROM pdf_pages WHERE id = :id', next);
    return !!next;
  });

/** Fills the index of PDFs while others are answered, as long as it `mayGoOn`. The next call takes up what is left. */
export async function indexPages(store: Store, mayGoOn: () => boolean): Promise<void> {
  const turn = turns();
  while (mayGoOn() && indexNext(store)) await turn();
}
