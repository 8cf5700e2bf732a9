import { makeAutoObservable } from 'mobx';
import type { RootStore } from '../../core/root/root-store';

/** The names of those who wrote revisions, by user id. */
export class RevisionAuthorsStore {
  readonly authors = new Map<number, string>();

  constructor(readonly rootStore: RootStore) {
    makeAutoObservable(this, { rootStore: false }, { autoBind: true });
  }

  async fetchOwner(_noteUUID: string, _signal: AbortSignal): Promise<void> {}
  async fetchEditors(_noteUUID: string, _signal?: AbortSignal): Promise<void> {}
}
