import type { RootStore } from '../root/root-store';

export class SearchApi {
  constructor(readonly rootStore: RootStore) {}
}
