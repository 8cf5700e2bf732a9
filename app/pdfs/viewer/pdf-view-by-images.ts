import type { RootStore } from '../../core/root/root-store';

export class PDFViewByImages {
  constructor(readonly rootStore: RootStore) {}
}
