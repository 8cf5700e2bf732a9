import type { RootStore } from '../root/root-store';

export class PdfsApi {
  constructor(readonly rootStore: RootStore) {}
}
