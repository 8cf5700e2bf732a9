import type { RootStore } from '../../root/root-store';

/** Exports that the server makes. No page can start one yet, so none is ever under way. */
export class ConversionsStore {
  constructor(readonly rootStore: RootStore) {}

  handleConversionsMessage(..._message: unknown[]): void {}
  /** Starts again what a reload of the page has interrupted. */
  async processStoredConversions(): Promise<void> {}
}
