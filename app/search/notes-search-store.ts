import type { RootStore } from '../core/root/root-store';

export class NotesSearchStore {
  constructor(readonly rootStore: RootStore) {}
}
