import type { RootStore } from '../core/root/root-store';

export class PdfsStore {
  constructor(readonly rootStore: RootStore) {}
}
