import type { RootStore } from '../root/root-store';

export class AuthModel {
  constructor(readonly rootStore: RootStore) {}
}
