export type ScrollAlignment = 'auto' | 'smart' | 'center' | 'start' | 'end';

/** What a sidebar tab registers, so that its store can bring an item into sight. */
export interface ScrollableList {
  scrollToItem(index: number, alignment?: ScrollAlignment): void;
}

export interface ScrollTarget {
  /** Nothing while the list isn't shown or is loading. */
  list: ScrollableList | null | undefined;
  /** -1 when the item isn't in the list. */
  index: number;
}

const RETRY_MS = 250;

/** Brings an item into sight, as soon as the list is there and has drawn what has just changed in it. */
export function scrollToRow(read: () => ScrollTarget, alignment?: ScrollAlignment, retries = 8): void {
  setTimeout(() => {
    const { list, index } = read();
    if (list && index >= 0) list.scrollToItem(index, alignment);
    if (!list && retries > 0) setTimeout(() => scrollToRow(read, alignment, retries - 1), RETRY_MS);
  });
}
