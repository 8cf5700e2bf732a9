import type { Store } from './store';

const MOST = 100;

/** Keeps what `read` made of the database for each key, until anything at all is written. */
export function rememberedUntilChange<Key, Value>(store: Store, read: (key: Key) => Value): (key: Key) => Value {
  const byKey = new Map<Key, Value>();
  let writes = -1;
  return (key) => {
    const now = store.writes;
    if (now !== writes || byKey.size >= MOST) byKey.clear();
    writes = now;
    const known = byKey.get(key);
    if (known !== undefined) return known;
    const value = read(key);
    byKey.set(key, value);
    return value;
  };
}
