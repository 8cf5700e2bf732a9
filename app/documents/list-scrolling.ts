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
  /** How many rows the list renders beyond those in sight. */
  overscan: number;
}

const RETRY_MS = 250;

/** Rows are as high as their content, so the list must have rendered all rows up to the item before it can scroll there. */
export function scrollToRow(read: () => ScrollTarget, setOverscan: (rows: number) => void, alignment?: ScrollAlignment, retries = 8): void {
  const { list, index, overscan } = read();
  const later = () => retries > 0 && setTimeout(() => scrollToRow(read, setOverscan, alignment, retries - 1), RETRY_MS);
  if (!list) later();
  else if (overscan < index) {
    setOverscan(index);
    later();
  } else if (index >= 0) {
    list.scrollToItem(index, alignment);
    setOverscan(1);
  }
}
