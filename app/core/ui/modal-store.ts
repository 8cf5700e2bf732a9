import type { RootStore } from '../root/root-store';

export class ModalStore {
  constructor(readonly rootStore: RootStore) {}
}
