import type { RootStore } from '../../core/root/root-store';

export class NotesStore {
  constructor(readonly rootStore: RootStore) {}
}
