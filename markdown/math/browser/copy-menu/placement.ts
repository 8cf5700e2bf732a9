import { heightMenuItem, maxWidthMenu, paddingMenu, paddingMenuBottomSmall } from '../../../engine/styles/menu';
import { classNameContextMenu, classNameMenu } from './classes';

/** Up to this width of the window the menu is a sheet at its bottom. */
export const SMALL_SCREEN_BREAKPOINT = 580;
export const smallMenu = 'qmd-menu-sm';
export const backdrop = 'qmd-context-menu-overlay';
const frame = 2;
const gap = 4;

export const getMenuElement = (): HTMLElement | null => document.querySelector<HTMLElement>(`.${classNameMenu}`);
export const getContextMenuElement = (): HTMLElement | null => document.querySelector<HTMLElement>(`.${classNameContextMenu}`);

const scrolled = (side: 'scrollLeft' | 'scrollTop') => document.body[side] + document.documentElement[side];

/** Where on the page an event happened. */
export function getPosition(event: Event | undefined = window.event): { x: number; y: number } {
  const { pageX, pageY, clientX, clientY } = (event ?? {}) as Partial<MouseEvent>;
  if (pageX || pageY) return { x: pageX ?? 0, y: pageY ?? 0 };
  if (clientX || clientY) return { x: (clientX ?? 0) + scrolled('scrollLeft'), y: (clientY ?? 0) + scrolled('scrollTop') };
  return { x: 0, y: 0 };
}

export interface MenuPlace {
  left: string;
  top: string;
  maxWidth?: string;
  className?: string;
}

/** Where a new menu goes: at the pointer, or as far from the window's edges as it needs. */
export function getPositionMenuByClick(event: Event, count: number): MenuPlace {
  const { x, y } = getPosition(event);
  const { innerWidth, innerHeight } = window;
  const bottom = innerHeight + scrolled('scrollTop');
  const isSmall = innerWidth <= SMALL_SCREEN_BREAKPOINT;
  const height = heightMenuItem * count + paddingMenu + frame + (isSmall ? paddingMenuBottomSmall : paddingMenu);
  if (isSmall) return { left: '0px', top: `${bottom - height}px`, maxWidth: '100vw', className: smallMenu };
  const width = maxWidthMenu + gap;
  return {
    left: `${innerWidth - x < width ? innerWidth - width : x}px`,
    top: `${bottom - y < height ? bottom - height : y}px`,
  };
}

/** Places the open menu anew, by its real size. */
export function positionMenu(event: Event): void {
  const menu = getMenuElement();
  if (!menu) return;
  const { innerWidth, innerHeight } = window;
  if (innerWidth <= SMALL_SCREEN_BREAKPOINT) {
    Object.assign(menu.style, { left: '0', bottom: '0', maxWidth: '100vw' });
    menu.classList.add(smallMenu);
    getContextMenuElement()?.classList.add(backdrop);
    return;
  }
  const { x, y } = getPosition(event);
  const [width, height] = [menu.offsetWidth + gap, menu.offsetHeight + gap];
  menu.style.left = `${innerWidth - x < width ? innerWidth - width : x}px`;
  menu.style.top = `${innerHeight - y < height ? innerHeight - height : y}px`;
}
