import type { RootStore } from '../root/root-store';

export class KivosApi {
  constructor(readonly rootStore: RootStore) {}
}
