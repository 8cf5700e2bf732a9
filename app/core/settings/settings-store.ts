import type { RootStore } from '../root/root-store';

export class SettingsStore {
  constructor(readonly rootStore: RootStore) {}
}
