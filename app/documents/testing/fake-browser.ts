import { vi } from 'vitest';

/** The browser around a page: it can be sent elsewhere, closed, and out of space. */
export function fakeBrowser() {
  const browser = { isFull: false, goesTo: undefined as string | undefined, mayClose, endPage };
  const setItem = Storage.prototype.setItem;
  vi.spyOn(Storage.prototype, 'setItem').mockImplementation(function (this: Storage, key, value) {
    if (browser.isFull && this === localStorage) throw new Error('QuotaExceededError');
    setItem.call(this, key, value);
  });

  const real = location;
  const assign = (address: string) => {
    browser.goesTo = address;
  };
  const get = (_target: Location, name: keyof Location) => (name === 'assign' ? assign : real[name]);
  vi.stubGlobal('location', new Proxy({} as Location, { get }));

  const listeners: Parameters<typeof addEventListener>[] = [];
  const listen = globalThis.addEventListener;
  vi.stubGlobal('addEventListener', (...one: Parameters<typeof addEventListener>) => {
    listeners.push(one);
    listen(...one);
  });
  /** False when somebody wants the user to be asked first. */
  function mayClose(): boolean {
    return dispatchEvent(new Event('beforeunload', { cancelable: true }));
  }
  /** Nothing that the page has begun goes on. */
  function endPage() {
    for (const one of listeners.splice(0)) removeEventListener(...one);
    vi.clearAllTimers();
    browser.goesTo = undefined;
  }
  return browser;
}
