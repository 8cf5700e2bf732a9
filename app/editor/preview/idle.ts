/** Even a page that is never idle gets on after this time. */
const longestWait = 50;

/**
 * Calls back in the next pause of the page, with the milliseconds that the pause will last: up to 50 when nobody types. Returns
 * what calls it off.
 */
export function whenIdle(callback: (idleMs: number) => void): () => void {
  if ('requestIdleCallback' in globalThis) {
    const request = requestIdleCallback((deadline) => callback(deadline.timeRemaining()), { timeout: longestWait });
    return () => cancelIdleCallback(request);
  }
  const timer = setTimeout(() => callback(0));
  return () => clearTimeout(timer);
}
