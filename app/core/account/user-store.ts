import type { RootStore } from '../root/root-store';

export class UserStore {
  constructor(readonly rootStore: RootStore) {}
}
