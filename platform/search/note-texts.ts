import { turns } from '../jobs/turns';
import { notesFor } from '../notes/records';
import { textOfNote } from '../notes/revisions';
import type { Store } from '../store/store';

/** The texts of all notes that a user sees, last modified first. Saves are answered in between. */
export async function* noteTexts(store: Store, userId: number) {
  const turn = turns();
  for (const { uuid, title } of notesFor(store, userId)) {
    await turn();
    const text = textOfNote(store, uuid);
    if (text) yield { uuid, title, text };
  }
}
