import type { RootStore } from '../root/root-store';

export class NoteRevisionsApi {
  constructor(readonly rootStore: RootStore) {}
}
