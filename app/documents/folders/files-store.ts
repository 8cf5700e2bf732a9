import type { RootStore } from '../../core/root/root-store';

export class FilesStore {
  constructor(readonly rootStore: RootStore) {}
}
