import type { RootStore } from '../../core/root/root-store';

export class RevisionContentsStore {
  constructor(readonly rootStore: RootStore) {}
}
