import type { RootStore } from '../../core/root/root-store';

export class PreviewStore {
  constructor(readonly rootStore: RootStore) {}
}
