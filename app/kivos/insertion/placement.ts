import { MENU_BOTTOM_MARGIN, NAVBAR_HEIGHT } from '../../core/constants';
import type { PostKivoOption } from './options';

export interface MenuPlace {
  top: string;
  bottom: string;
  left: string;
}
export const atScreenBottom: MenuPlace = { top: 'initial', bottom: '0', left: '0' };

const ROW_HEIGHT = 40;
const PADDING = 18;
export const menuHeight = (options: readonly PostKivoOption[]) => ROW_HEIGHT * options.length + PADDING;

/** How far down the longest form reaches: the menu must not lie on what one is about to choose. */
export function tallestOption(options: readonly PostKivoOption[], width: number, charWidth: number, lineHeight: number): number {
  const rows = options.map(({ expression }) => {
    const [content] = expression.length > 1 ? expression.slice(1) : expression;
    return Math.trunc((content.length * charWidth) / Math.max(width, 1)) + expression.length - 1;
  });
  return Math.max(0, ...rows) * lineHeight;
}

interface Situation {
  /** Of the first inserted line, in the window. */
  cursorTop: number;
  /** Of the editor's content, from its own box. */
  left: number;
  contentHeight: number;
  windowHeight: number;
  menuHeight: number;
  /** Of the inserted text. */
  textHeight: number;
}

/** Above the inserted text where there is room, else below it. The menu stands in a box without a height, just below the navbar. */
export function placeMenu({ cursorTop, left, contentHeight, windowHeight, menuHeight, textHeight }: Situation): MenuPlace {
  const fromBox = cursorTop - NAVBAR_HEIGHT;
  const place = { left: `${left}px`, top: 'initial', bottom: 'initial' };
  if (fromBox > menuHeight && fromBox < contentHeight) return { ...place, bottom: `${-fromBox}px` };
  const top = fromBox + textHeight;
  const fits = top + menuHeight <= windowHeight - NAVBAR_HEIGHT - MENU_BOTTOM_MARGIN;
  return { ...place, top: `${fits ? Math.max(top, 0) : 0}px` };
}
