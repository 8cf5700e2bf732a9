import type { RootStore } from '../root/root-store';

export class ChannelsApi {
  constructor(readonly rootStore: RootStore) {}
}
