import type { RootStore } from '../../core/root/root-store';

export class OfflineDetectorStore {
  constructor(readonly rootStore: RootStore) {}
}
