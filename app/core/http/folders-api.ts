import type { RootStore } from '../root/root-store';

export class FoldersApi {
  constructor(readonly rootStore: RootStore) {}
}
