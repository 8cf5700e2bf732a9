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
 * Whether a key ends a name that is typed. Many press Enter twice: the second one must not break the line in the text that has the
 * focus back by then, nor open the file that was named.
 */
export function endsName({ key, nativeEvent }: KeyboardEvent): boolean {
  // That one chooses a word of the keyboard's suggestions.
  if (key !== 'Enter' || nativeEvent.isComposing) return false;
  const listening = new AbortController();
  const stop = () => listening.abort();
  const ignore = (event: globalThis.KeyboardEvent) => {
    // Whoever has gone on to something else means the next one.
    if (event.key !== 'Enter') return stop();
    event.preventDefault();
    event.stopPropagation();
  };
  addEventListener('keydown', ignore, { capture: true, signal: listening.signal });
  setTimeout(stop, DOUBLE_MS);
  return true;
}
