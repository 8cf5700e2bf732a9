import { debounce } from 'lodash-es';
import { SCROLL_SYNC_DEBOUNCE_MS } from '../../core/constants';
import type { RootStore } from '../../core/root/root-store';

/** Keeps the editor and the preview at the same place of the document. */
export class ScrollStore {
  constructor(readonly rootStore: RootStore) {}

  readonly onScrollEditor = debounce(() => {}, SCROLL_SYNC_DEBOUNCE_MS);
  readonly onScrollPreview = debounce(() => {}, SCROLL_SYNC_DEBOUNCE_MS);

  freezeScrolling(): void {}
  unFreezeScrolling(): void {}
  reset(): void {}
  scrollPreviewToBegin(): void {}
  scrollToTop(_elementId: string): void {}
  onScrollToc(_preview?: HTMLElement | null): void {}
}
