import type { RootStore } from '../root/root-store';

export class NotesApi {
  constructor(readonly rootStore: RootStore) {}
}
