import type { RootStore } from '../../core/root/root-store';

export class SteadyNoteApi {
  constructor(readonly rootStore: RootStore) {}
}
