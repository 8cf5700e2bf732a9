/** The outermost ancestor that fits. With `targetFirst`, the target itself when it fits. */
export function outermost(target: EventTarget | null, fits: (element: Element) => boolean, { targetFirst = false } = {}): Element | null {
  if (!(target instanceof Node)) return null;
  if (targetFirst && target instanceof Element && fits(target)) return target;
  let found: Element | null = null;
  for (let element = target.parentElement; element; element = element.parentElement) if (fits(element)) found = element;
  return found;
}
