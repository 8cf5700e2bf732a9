import type { RootStore } from '../core/root/root-store';

/** The menu beside a kivo that was just put into the note. No kivo can be put there yet, so it never opens. */
export class PostKivoStore {
  readonly isReadyToShow = false;

  constructor(readonly rootStore: RootStore) {}
}
