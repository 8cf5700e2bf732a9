import type { RootStore } from '../root/root-store';

export class UserApi {
  constructor(readonly rootStore: RootStore) {}
}
