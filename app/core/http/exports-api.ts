import type { RootStore } from '../root/root-store';

export class ExportsApi {
  constructor(readonly rootStore: RootStore) {}
}
