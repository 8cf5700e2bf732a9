import type { RootStore } from '../core/root/root-store';

export class SearchModel {
  constructor(readonly rootStore: RootStore) {}
}
