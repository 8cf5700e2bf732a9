import type { Announce } from '../channels/changes';
import { userChannels } from '../channels/names';
import type { Store } from '../store/store';

/** A note as one of its readers sees it. All keys are always there: the application copies only those that it already has. */
export interface NoteRecord {
  uuid: string;
  title: string;
  slug: string;
  owner: string;
  /** "" is the root, where notes shared with the reader lie too. */
  folder_id: string;
  public: boolean;
  shared: boolean;
  /** Counts changes of the text alone: a save is refused when it rises without one. */
  version: number;
  created_at: string;
  modified_at: string;
}
type NoteRow = Omit<NoteRecord, 'public' | 'shared'> & { public: 0 | 1; shared: 0 | 1 };

const columns = `uuid, title, slug, username AS owner, iif(owner_id = :readerId, ifnull(folder_id, ''), '') AS folder_id, public,
  EXISTS (SELECT 1 FROM note_editors WHERE note_uuid = uuid) AS shared, version, notes.created_at, modified_at
  FROM notes JOIN users ON users.id = owner_id`;

const record = (row: NoteRow): NoteRecord => ({ ...row, public: row.public === 1, shared: row.shared === 1 });

export const noteFor = (store: Store, readerId: number, uuid: string): NoteRecord =>
  record(store.get<NoteRow>(`SELECT ${columns} WHERE uuid = :uuid`, { readerId, uuid }) as NoteRow);

/** The reader's own notes and those shared with him, last modified first. */
export const notesFor = (store: Store, readerId: number): NoteRecord[] =>
  store
    .all<NoteRow>(
      `SELECT ${columns} WHERE owner_id = :readerId OR uuid IN (SELECT note_uuid FROM note_editors WHERE user_id = :readerId)
       ORDER BY modified_at DESC`,
      { readerId },
    )
    .map(record);

const readersOf = (store: Store, uuid: string): number[] =>
  store
    .all<{ id: number }>(
      'SELECT owner_id AS id FROM notes WHERE uuid = :uuid UNION ALL SELECT user_id FROM note_editors WHERE note_uuid = :uuid',
      { uuid },
    )
    .map(({ id }) => id);

interface News {
  /** The page that changed the note; it skips what it did itself. */
  clientId?: string;
  /** The reader sees the note no longer. */
  deleted?: boolean;
}

/** Tells one reader, in all his browsers, how a note stands. */
export function announceNoteTo(
  store: Store,
  announce: Announce,
  readerId: number,
  uuid: string,
  { clientId, deleted = false }: News = {},
): void {
  const { uuid: id, ...rest } = noteFor(store, readerId, uuid);
  announce(userChannels(readerId).notes, { id, ...rest, client_id: clientId, deleted });
}
export function announceNote(store: Store, announce: Announce, uuid: string, news?: News): void {
  for (const readerId of readersOf(store, uuid)) announceNoteTo(store, announce, readerId, uuid, news);
}
