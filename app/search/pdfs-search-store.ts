import type { RootStore } from '../core/root/root-store';

export class PdfsSearchStore {
  constructor(readonly rootStore: RootStore) {}
}
