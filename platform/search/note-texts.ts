import { notesFor } from '../notes/records';
import { textOfNote } from '../notes/revisions';
import type { Store } from '../store/store';

const LONGEST_TURN = 10;

/** The texts of all notes that a user sees, last modified first. Saves are answered in between. */
export async function* noteTexts(store: Store, userId: number) {
  let turn = performance.now();
  for (const { uuid, title } of notesFor(store, userId)) {
    if (performance.now() - turn > LONGEST_TURN) {
      await new Promise((done) => setImmediate(done));
      turn = performance.now();
    }
    const text = textOfNote(store, uuid);
    if (text) yield { uuid, title, text };
  }
}
