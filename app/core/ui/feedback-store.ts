import type { RootStore } from '../root/root-store';

export class FeedbackStore {
  constructor(readonly rootStore: RootStore) {}
}
