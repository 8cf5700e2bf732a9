import { randomUUID } from 'node:crypto';
import type { Announce } from '../channels/changes';
import { Refusal } from '../http/refusals';
import type { Store } from '../store/store';
import { announceNote } from './records';
import { addRevision } from './revisions';

export interface NewNote {
  uuid?: string;
  title: string;
  slug: string;
  folderId?: string;
  content: string;
}

/** Makes a note with its first revision and gives its uuid. */
export function createNote(store: Store, announce: Announce, ownerId: number, note: NewNote): string {
  const uuid = note.uuid ?? randomUUID();
  if (store.get('SELECT 1 FROM notes WHERE uuid = :uuid', { uuid })) throw new Refusal(400, 'note_uuid_already_exists');
  const now = new Date().toISOString();
  store.run(
    'INSERT INTO notes (uuid, owner_id, folder_id, title, slug, created_at, modified_at) VALUES (:uuid, :ownerId, :folderId, :title, :slug, :now, :now)',
    { uuid, ownerId, folderId: note.folderId || null, title: note.title, slug: note.slug, now },
  );
  addRevision(store, uuid, 1, ownerId, note.content);
  announceNote(store, announce, uuid);
  return uuid;
}
