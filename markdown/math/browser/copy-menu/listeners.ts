import { classNameMenuItem, qmdClassesForContextMenu } from './classes';
import { clickInsideElement } from './find-element';
import { chooseItem, clearActiveItem } from './items';
import { isOpenContextMenu, toggleMenuOff, toggleMenuOn } from './menu';

/** The press that closed the menu is followed by a click, which must not open it again. */
let menuClosedByPress = false;

const renderedElement = (event: Event) => clickInsideElement(event, qmdClassesForContextMenu, false);
const menuItem = (event: Event) => clickInsideElement(event, [classNameMenuItem]) as HTMLElement | null;

function onContextMenu(event: Event): void {
  const element = renderedElement(event);
  if (element) {
    event.preventDefault();
    toggleMenuOn(element, event);
  } else toggleMenuOff();
}

function onMenuPointerDown(event: Event): void {
  menuClosedByPress = false;
  if (!isOpenContextMenu() || menuItem(event)) return;
  event.stopPropagation();
  toggleMenuOff();
  menuClosedByPress = true;
}

function onTap(element: Element, event: Event): void {
  if (menuClosedByPress) {
    menuClosedByPress = false;
    return;
  }
  event.stopPropagation();
  if (isOpenContextMenu()) toggleMenuOff();
  else toggleMenuOn(element, event);
}

function onMenuClick(event: Event): void {
  const hasTouch = 'ontouchstart' in document.documentElement;
  const element = hasTouch ? renderedElement(event) : null;
  const item = element ? null : menuItem(event);
  if (element) onTap(element, event);
  else if (item) {
    event.stopPropagation();
    clearActiveItem();
    chooseItem(item);
  } else toggleMenuOff();
}

const onMenuEscape = ({ key }: KeyboardEvent) => {
  if (key === 'Escape') toggleMenuOff();
};
const onMenuResize = () => toggleMenuOff();

/** Lets formulas, tables and molecules offer their formats. Called while a rendered document is on screen. */
export function addContextMenuListeners(): void {
  document.addEventListener('contextmenu', onContextMenu);
  document.addEventListener('pointerdown', onMenuPointerDown);
  document.addEventListener('click', onMenuClick);
  document.addEventListener('keydown', onMenuEscape);
  window.addEventListener('resize', onMenuResize);
}

export function removeContextMenuListeners(): void {
  document.removeEventListener('contextmenu', onContextMenu);
  document.removeEventListener('pointerdown', onMenuPointerDown);
  document.removeEventListener('click', onMenuClick);
  document.removeEventListener('keydown', onMenuEscape);
  window.removeEventListener('resize', onMenuResize);
}
