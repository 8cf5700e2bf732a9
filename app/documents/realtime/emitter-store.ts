import type { RootStore } from '../../core/root/root-store';

export class EmitterStore {
  constructor(readonly rootStore: RootStore) {}
}
