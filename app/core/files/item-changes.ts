import { createAtom, observe, untracked } from 'mobx';

/** Stands for whatever lists show of any item. */
const anyItem = createAtom('any item');
const watched = new WeakSet<object>();
// They change while one writes, and no list shows them.
const unlisted: PropertyKey[] = ['content', 'version'];

/** Makes every change of an item or its record, from wherever it comes, a change for those who `readItems`. */
export function watchItem(item: { data: object }): void {
  watch(item, () => watch(item.data, () => {}));
  watch(item.data, () => {});
}
function watch(thing: object, onChange: () => void) {
  // Several items may share one record.
  if (watched.has(thing)) return;
  watched.add(thing);
  observe(thing, ({ name }) => {
    onChange();
    if (!unlisted.includes(name)) anyItem.reportChanged();
  });
}

/**
 * For lists that look at thousands of items: subscribing to each field of each of them takes far longer than to filter and sort
 * them. What else decides about the list has to be read outside.
 */
export function readItems<T>(read: () => T): T {
  anyItem.reportObserved();
  return untracked(read);
}
