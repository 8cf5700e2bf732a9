import type { RootStore } from '../../core/root/root-store';

export class ConversionsStore {
  constructor(readonly rootStore: RootStore) {}
}
