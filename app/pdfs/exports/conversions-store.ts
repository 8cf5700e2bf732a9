import type { RootStore } from '../../root/root-store';
import type { ConversionEntry } from './conversion-entry';

/** Exports that the server makes. No page can start one yet, so none is ever under way. */
export class ConversionsStore {
  constructor(readonly rootStore: RootStore) {}

  /** Asks the server how far the export is. */
  updateConversionStatus(_entry: ConversionEntry): void {}
  handleConversionsMessage(..._message: unknown[]): void {}
  /** Starts again what a reload of the page has interrupted. */
  async processStoredConversions(): Promise<void> {}
}
