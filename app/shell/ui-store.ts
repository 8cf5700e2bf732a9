import type { RootStore } from '../core/root/root-store';

export class UIStore {
  constructor(readonly rootStore: RootStore) {}
}
