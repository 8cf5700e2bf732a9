import type { KeyboardEvent, MouseEvent } from 'react';

/**
 * For what makes way for something else when it is clicked, and for what opens over the page, as `onClickCapture`: the second click of a
 * double one was not meant for it. A click of the keyboard has no count, and one at another place begins a new count.
 */
export function ignoreSecondClick(event: MouseEvent): void {
  if (event.detail < 2) return;
  event.preventDefault();
  event.stopPropagation();
}

const DOUBLE_MS = 500;

/**
 * Many press Enter twice: the second one must not break the line in the text that has the focus back by then, nor open the file that was
 * named. The `layer` in which the first one was pressed gets both while it is open.
 */
export function ignoreSecondEnter(layer?: Element | null): void {
  const listening = new AbortController();
  const stop = () => listening.abort();
  const ignore = (event: globalThis.KeyboardEvent) => {
    // Whoever has gone on to something else means the next one.
    if (event.key !== 'Enter' || layer?.isConnected) return stop();
    event.preventDefault();
    event.stopPropagation();
  };
  addEventListener('keydown', ignore, { capture: true, signal: listening.signal });
  setTimeout(stop, DOUBLE_MS);
}

/** Whether a key ends a name that is typed in the page. Dialogs leave out the second Enter themselves. */
export function endsName({ key, nativeEvent }: KeyboardEvent): boolean {
  // That one chooses a word of the keyboard's suggestions.
  if (key !== 'Enter' || nativeEvent.isComposing) return false;
  ignoreSecondEnter();
  return true;
}
