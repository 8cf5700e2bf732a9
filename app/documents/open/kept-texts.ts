import type { FileType } from '../../core/files/quenlo-file';
import type { NewNote } from '../../core/http/notes-api';
import { getLocalStorageItem, getLocalStorageObject, removeLocalStorageItem, setLocalStorageItem } from '../../core/util/storage';
import type { RootStore } from '../../root/root-store';

/** Unsaved text that outlives this page: its session has ended, and the user has to sign in before anything is saved. */
export interface KeptText {
  id: string;
  kind: FileType;
  /** The server's version that the text is based on. */
  version: number;
  text: string;
  /** The note itself isn't on the server yet either. */
  newNote?: NewNote;
}

// One entry for each user and document: a second ended session must not overwrite what the first one left.
const PREFIX = 'keptText';
const keyOf = ({ user }: RootStore, id: string) => `${PREFIX}-${user.userID}-${id}`;

/** False when the browser refuses to store it. */
export const keepText = (root: RootStore, kept: KeptText): boolean => setLocalStorageItem(keyOf(root, kept.id), JSON.stringify(kept));

export function takeKeptText(root: RootStore, id: string): KeptText | undefined {
  const key = keyOf(root, id);
  if (getLocalStorageItem(key) === null) return;
  const kept = getLocalStorageObject<KeptText>(key);
  removeLocalStorageItem(key);
  return typeof kept.text === 'string' ? { kind: 'note', version: 0, ...kept, id, text: kept.text } : undefined;
}

/** Takes all notes that were typed but never created. */
export function takeKeptNewNotes(root: RootStore): KeptText[] {
  const start = keyOf(root, '');
  const ids = Object.keys(globalThis.localStorage ?? {}).flatMap((key) => (key.startsWith(start) ? key.slice(start.length) : []));
  const isNew = (id: string) => !!getLocalStorageObject<KeptText>(keyOf(root, id)).newNote;
  return ids.filter(isNew).flatMap((id) => takeKeptText(root, id) ?? []);
}
