import { outermost } from '../outermost';
import { formulaContainer } from './classes';

export const findClassInElement = (element: Element, classes: string[]): string =>
  classes.find((name) => element.classList?.contains(name)) ?? '';

/** The element of an event that carries one of the classes. The outermost wins: a formula in a table belongs to the table. */
export function clickInsideElement(event: Event, classes: string[], checkTarget = true): Element | null {
  const found = outermost(event.target, (element) => findClassInElement(element, classes) !== '', { targetFirst: checkTarget });
  const isTarget = checkTarget && found === event.target;
  // A formula's other formats stand beside the engine's element, in the one around both.
  return found && !isTarget && findClassInElement(found, classes) === formulaContainer ? found.parentElement : found;
}
