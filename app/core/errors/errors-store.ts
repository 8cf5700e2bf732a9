import type { RootStore } from '../root/root-store';

export class ErrorsStore {
  constructor(readonly rootStore: RootStore) {}
}
