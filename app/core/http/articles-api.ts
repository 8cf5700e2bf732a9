import type { RootStore } from '../root/root-store';

export class ArticlesApi {
  constructor(readonly rootStore: RootStore) {}
}
