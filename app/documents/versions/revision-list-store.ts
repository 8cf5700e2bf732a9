import type { RootStore } from '../../core/root/root-store';

export class RevisionListStore {
  constructor(readonly rootStore: RootStore) {}
}
