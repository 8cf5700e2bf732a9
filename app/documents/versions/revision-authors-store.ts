import type { RootStore } from '../../core/root/root-store';

export class RevisionAuthorsStore {
  constructor(readonly rootStore: RootStore) {}
}
