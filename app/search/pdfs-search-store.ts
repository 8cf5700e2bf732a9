import type { RootStore } from '../root/root-store';

export class PdfsSearchStore {
  constructor(readonly rootStore: RootStore) {}
}
