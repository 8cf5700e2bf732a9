import { makeAutoObservable } from 'mobx';
import type { RootStore } from '../../root/root-store';

/** The names of those who wrote revisions, by user id. */
export class RevisionAuthorsStore {
  readonly authors = new Map<number, string>();

  constructor(readonly rootStore: RootStore) {
    makeAutoObservable(this, { rootStore: false }, { autoBind: true });
  }

  async fetchOwner(noteUUID: string, signal: AbortSignal): Promise<void> {
    const { data } = await this.rootStore.apiNote.getNoteOwner(noteUUID, signal);
    this.authors.set(data.user_id, data.username);
  }
  /** Everyone who wrote a revision. */
  async fetchEditors(noteUUID: string, signal?: AbortSignal): Promise<void> {
    const { data } = await this.rootStore.apiNote.getRevisionEditors(noteUUID, signal);
    for (const { user_id, username } of data.editors) this.authors.set(user_id, username);
  }
}
