import { parseQmdElement } from '../../../engine/sources';
import { copyText } from '../clipboard';
import { classNameMenuItem, classNameMenuItemSource } from './classes';
import { type eMathType, formats, mathExportTypes } from './formats';

const icon = `<svg width="28" height="28" viewBox="0 0 28 28" fill="none" aria-hidden="true">
<rect x="9" y="9" width="11" height="11" rx="2" stroke="currentColor" stroke-width="1.5"/>
<path d="M6.500 16.500V7.500a2 2 0 0 1 2-2h8" stroke="currentColor" stroke-width="1.5" stroke-linecap="round"/>
<circle cx="20" cy="20" r="6.5" fill="#4DA660"/>
<path d="m17.200 20.200 2 2 3.600-4" stroke="white" stroke-width="1.5" stroke-linecap="round" stroke-linejoin="round"/></svg>`;

function element(className: string, attributes: Record<string, string> = {}, ...children: (Node | string)[]): HTMLElement {
  const div = document.createElement('div');
  div.className = className;
  for (const [name, value] of Object.entries(attributes)) div.setAttribute(name, value);
  div.append(...children);
  return div;
}

/** One format of the menu. Null for one that the menu doesn't know. */
export function createMathMenuItem(type: string, value: string): HTMLElement | null {
  try {
    const format = formats[type as eMathType];
    if (!format) return null;
    const source = element(classNameMenuItemSource, { 'data-type': type, style: 'display: none;' });
    source.innerHTML = format.keep(value);
    const mark = element(`${classNameMenuItem}-icon`, { 'aria-disabled': 'true', style: 'display: none;' });
    mark.innerHTML = icon;
    return element(
      classNameMenuItem,
      { role: 'menuitem', 'aria-label': `${format.title} has been copied to Clipboard`, 'aria-disabled': 'false', tabindex: '-1' },
      element(
        `${classNameMenuItem}-container`,
        {},
        element(`${classNameMenuItem}-title`, {}, format.title),
        element(`${classNameMenuItem}-value`, {}, value.replaceAll('\n', '')),
        source,
      ),
      mark,
    );
  } catch (error) {
    console.error(error);
    return null;
  }
}

/** The formats that an element of the page carries, in the menu's order. */
export function mathMenuItems(container: Element): HTMLElement[] {
  const items: HTMLElement[] = [];
  try {
    const sources = parseQmdElement(container);
    for (const type of mathExportTypes) {
      const source = sources.find((item) => item.type === type);
      const item = source && createMathMenuItem(type, source.value);
      if (item) items.push(item);
    }
  } catch (error) {
    console.error(error);
  }
  return items;
}

export const getMenuItems = (): HTMLElement[] => [...document.querySelectorAll<HTMLElement>(`.${classNameMenuItem}`)];
export const getMenuItemActive = (): HTMLElement | null => document.querySelector<HTMLElement>(`.${classNameMenuItem}.active`);
export const findIndexActiveItem = (item?: Element | null, items?: Element[] | null): number => (item && items ? items.indexOf(item) : -1);
export function clearActiveItem(): void {
  for (const item of getMenuItems()) item.classList.remove('active');
}

/** Copies an item's format. The check mark says that it is on the clipboard, so it comes after the copy. */
export function chooseItem(item?: HTMLElement | null): void {
  if (!item) return;
  try {
    const source = item.querySelector<HTMLElement>(`.${classNameMenuItemSource}`);
    const mark = item.querySelector<HTMLElement>(`.${classNameMenuItem}-icon`);
    if (source) {
      item.focus();
      if (mark) mark.style.display = 'none';
      copyText(formats[source.dataset.type as eMathType].copy(source.innerHTML)).then(
        () => mark?.style.removeProperty('display'),
        (error) => console.error(error),
      );
    }
    item.classList.add('active');
  } catch (error) {
    console.error(error);
  }
}

function chooseBeside(step: 1 | -1): void {
  const items = getMenuItems();
  if (items.length === 0) return;
  const active = getMenuItemActive();
  const from = active ? findIndexActiveItem(active, items) : step > 0 ? -1 : 0;
  active?.classList.remove('active');
  chooseItem(items[(from + step + items.length) % items.length]);
}
export const chooseNextItem = (): void => chooseBeside(1);
export const choosePreviousItem = (): void => chooseBeside(-1);
