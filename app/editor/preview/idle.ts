/** Even a page that is never idle gets on after this time. */
const longestWait = 50;

/**
 * Calls back in the next pause of the page, with the milliseconds that may be spent there: up to 50 when nobody types. On a
 * machine that never pauses they are as many as were waited, or a long document would take minutes. Returns what calls it off.
 */
export function whenIdle(callback: (ms: number) => void): () => void {
  const asked = performance.now();
  if ('requestIdleCallback' in globalThis) {
    const request = requestIdleCallback(
      (deadline) => callback(deadline.didTimeout ? Math.min(performance.now() - asked, longestWait) : deadline.timeRemaining()),
      { timeout: longestWait },
    );
    return () => cancelIdleCallback(request);
  }
  const timer = setTimeout(() => callback(0));
  return () => clearTimeout(timer);
}

/** Whether a key or a click waits for the page to be free. Not every browser tells. */
export const isInputPending = (): boolean =>
  (globalThis.navigator as { scheduling?: { isInputPending?(): boolean } } | undefined)?.scheduling?.isInputPending?.() ?? false;
