import type { RootStore } from '../../core/root/root-store';

export class ScrollStore {
  constructor(readonly rootStore: RootStore) {}
}
