import type { RootStore } from '../core/root/root-store';

export class KivosModel {
  constructor(readonly rootStore: RootStore) {}
}
