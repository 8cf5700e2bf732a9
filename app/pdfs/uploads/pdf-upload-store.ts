import type { RootStore } from '../../core/root/root-store';

export class PdfUploadStore {
  constructor(readonly rootStore: RootStore) {}
}
