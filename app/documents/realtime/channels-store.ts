import type { RootStore } from '../../core/root/root-store';

export class ChannelsStore {
  constructor(readonly rootStore: RootStore) {}
}
