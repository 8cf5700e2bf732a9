import type { RootStore } from '../../core/root/root-store';

export class CollaboratorsStore {
  constructor(readonly rootStore: RootStore) {}
}
