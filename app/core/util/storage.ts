/** `sessionStorage` belongs to one tab, and outlives its visits to other sites. */
type Kind = 'localStorage' | 'sessionStorage';

/** What the browser's storage gives, or `otherwise` when it has none or refuses, as it does in some private windows. */
function tryStorage<T>(use: (storage: Storage) => T, refusal: string, otherwise: T, kind: Kind = 'localStorage'): T {
  try {
    const storage = globalThis[kind];
    return storage ? use(storage) : otherwise;
  } catch {
    console.log(refusal);
    return otherwise;
  }
}
const NO_READ = 'LocalStorage read not allowed!';
const NO_WRITE = 'LocalStorage write not allowed!';

/** False when nothing was stored. */
export function setLocalStorageItem(key: string, value: string): boolean {
  const store = (storage: Storage) => {
    storage.setItem(key, value);
    return true;
  };
  return tryStorage(store, NO_WRITE, false);
}

export function getLocalStorageItem(key: string): string | null {
  return tryStorage((storage) => storage.getItem(key), NO_READ, null);
}

export function removeLocalStorageItem(key: string): void {
  tryStorage((storage) => storage.removeItem(key), NO_WRITE, undefined);
}

export function localStorageKeys(start: string): string[] {
  return tryStorage((storage) => Object.keys(storage).filter((key) => key.startsWith(start)), NO_READ, []);
}

/** For this tab alone. */
export function setTabItem(key: string, value: string): void {
  tryStorage((storage) => storage.setItem(key, value), NO_WRITE, undefined, 'sessionStorage');
}
export function takeTabItem(key: string): string | null {
  const take = (storage: Storage) => {
    const value = storage.getItem(key);
    storage.removeItem(key);
    return value;
  };
  return tryStorage(take, NO_READ, null, 'sessionStorage');
}

/** Only the exact text of the other value overrules the default. */
export function getLocalStorageBoolean(key: string, byDefault: boolean): boolean {
  return getLocalStorageItem(key) === String(!byDefault) ? !byDefault : byDefault;
}

export function getLocalStorageObject<T extends object = Record<string, unknown>>(key: string): Partial<T> {
  const text = getLocalStorageItem(key);
  if (text === null) return {};
  try {
    const value: unknown = JSON.parse(text);
    if (typeof value === 'object' && value !== null) return value as Partial<T>;
  } catch {
    console.warn(`LocalStorage item [${key}] expected to be Object`);
  }
  return {};
}
