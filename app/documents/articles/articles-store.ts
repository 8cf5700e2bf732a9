import type { RootStore } from '../../core/root/root-store';

export class ArticlesStore {
  constructor(readonly rootStore: RootStore) {}
}
