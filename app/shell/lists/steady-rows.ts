import { sortBy } from 'lodash-es';
import { useEffect, useRef, useState } from 'react';

/**
 * While files are chosen, each row stays where it is: saving the open note would bring that one to the top, and the next click would
 * meet another row. So would a click be lost whose press has ended a renaming. What comes meanwhile stands at the end. `subject` says
 * what is listed.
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

/** From the press on a list to the click that follows from it. */
export function usePressed() {
  const [isPressed, setIsPressed] = useState(false);
  useEffect(() => {
    if (!isPressed) return;
    // The click comes first.
    const release = () => setTimeout(setIsPressed, 0, false);
    const ends = ['pointerup', 'pointercancel'];
    for (const end of ends) addEventListener(end, release);
    return () => {
      for (const end of ends) removeEventListener(end, release);
    };
  }, [isPressed]);
  return { isPressed, onPointerDown: () => setIsPressed(true) };
}
