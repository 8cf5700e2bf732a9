import type { RootStore } from '../root/root-store';

export class MobileNativeApi {
  constructor(readonly rootStore: RootStore) {}
}
