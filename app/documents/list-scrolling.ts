export type ScrollAlignment = 'auto' | 'smart' | 'center' | 'start' | 'end';

/** What a sidebar tab registers, so that its store can bring an item into sight. */
export interface ScrollableList {
  scrollToItem(index: number, alignment?: ScrollAlignment): void;
}
