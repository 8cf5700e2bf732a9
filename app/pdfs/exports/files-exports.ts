import type { RootStore } from '../../core/root/root-store';

export class FilesExports {
  constructor(readonly rootStore: RootStore) {}
}
