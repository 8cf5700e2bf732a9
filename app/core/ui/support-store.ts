import { makeAutoObservable } from 'mobx';
import type { RootStore } from '../../root/root-store';

export class SupportStore {
  supportOpen = false;

  constructor(readonly rootStore: RootStore) {
    makeAutoObservable(this, { rootStore: false }, { autoBind: true });
  }
  setSupportOpen(open = false) {
    this.supportOpen = open;
  }
}
