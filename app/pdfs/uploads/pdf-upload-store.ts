import type { RootStore } from '../../root/root-store';

export class PdfUploadStore {
  constructor(readonly rootStore: RootStore) {}
}
