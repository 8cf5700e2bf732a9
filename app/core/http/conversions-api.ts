import type { RootStore } from '../root/root-store';

export class ConversionsApi {
  constructor(readonly rootStore: RootStore) {}
}
