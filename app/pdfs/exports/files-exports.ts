import type { RootStore } from '../../root/root-store';

export class FilesExports {
  constructor(readonly rootStore: RootStore) {}
}
