import { sortBy } from 'lodash-es';
import { useRef } from 'react';

/**
 * While files are chosen, each row stays where it is: saving the open note would bring that one to the top, and the next click would
 * meet another row. What comes meanwhile stands at the end. `subject` says what is listed.
 */
export function useSteadyRows<Item extends { key: string }>(items: Item[], isSteady: boolean, subject?: string): Item[] {
  const last = useRef({ items, subject });
  let rows = items;
  if (isSteady && last.current.subject === subject) {
    const places = new Map(last.current.items.map(({ key }, index) => [key, index]));
    rows = sortBy(items, ({ key }) => places.get(key) ?? places.size);
  }
  last.current = { items: rows, subject };
  return rows;
}
