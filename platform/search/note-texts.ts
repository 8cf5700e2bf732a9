import { notesFor } from '../notes/records';
import { textOfNote } from '../notes/revisions';
import type { Store } from '../store/store';

const LONGEST_TURN = 10;

/** Lets others be answered between two steps of a long work, once it has held them up for a while. */
export function turns(): () => Promise<void> | undefined {
  let began = performance.now();
  return () => {
    if (performance.now() - began < LONGEST_TURN) return undefined;
    return new Promise((done) =>
      setImmediate(() => {
        began = performance.now();
        done();
      }),
    );
  };
}

/** The texts of all notes that a user sees, last modified first. Saves are answered in between. */
export async function* noteTexts(store: Store, userId: number) {
  const turn = turns();
  for (const { uuid, title } of notesFor(store, userId)) {
    await turn();
    const text = textOfNote(store, uuid);
    if (text) yield { uuid, title, text };
  }
}
