import type { RootStore } from '../root/root-store';

export class SupportStore {
  constructor(readonly rootStore: RootStore) {}
}
