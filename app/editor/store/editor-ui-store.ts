import type { RootStore } from '../../core/root/root-store';

export class EditorUIStore {
  constructor(readonly rootStore: RootStore) {}
}
