import type { RootStore } from '../core/root/root-store';

export class PostKivoStore {
  constructor(readonly rootStore: RootStore) {}
}
