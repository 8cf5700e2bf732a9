import type { MouseEvent } from 'react';

/**
 * For what makes way for something else when it is clicked, and for what opens over the page, as `onClickCapture`: the second click of a
 * double one was not meant for it. A click of the keyboard has no count, and one at another place begins a new count.
 */
export function ignoreSecondClick(event: MouseEvent): void {
  if (event.detail < 2) return;
  event.preventDefault();
  event.stopPropagation();
}
