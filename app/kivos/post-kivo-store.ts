import type { RootStore } from '../root/root-store';

/** The menu beside a kivo that was just put into the note. No kivo can be put there yet: it stays closed. */
export class PostKivoStore {
  readonly isReadyToShow = false;

  constructor(readonly rootStore: RootStore) {}

  setIsKivoPasting(_pasting: boolean): void {}
  closeSelectionMenu(_afterDelete = false, _moveCursor = true): void {}
  closePostKivoSelectionMenu(): void {}
}
