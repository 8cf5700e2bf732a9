import { PREVIEW_CONTENT_WIDTH, PREVIEW_MIN_PADDING } from '../../core/constants';
import { elementIds } from './elements';

/** The engine lays out formulas for letters of this height, in pixels. */
const engineEx = 8;

/**
 * The width of the text as the engine counts it. The letters of the page are higher than those it knows: with the plain width a
 * formula of several lines would end beyond the column.
 */
export function rulerWidth(): number | undefined {
  const ruler = document.getElementById(elementIds.ruler);
  if (!ruler) return undefined;
  const tenLetters = Number.parseFloat(getComputedStyle(ruler, '::before').width);
  return Math.floor((ruler.clientWidth * engineEx) / (tenLetters / 10 || engineEx));
}

/** The space at both sides of the page column: a line of text may not grow wider than can be read. */
export function columnPadding(column: HTMLElement | null): string {
  const width = column ? Number.parseFloat(getComputedStyle(column).width) || column.offsetWidth : 0;
  const isWide = width > PREVIEW_CONTENT_WIDTH + 2 * PREVIEW_MIN_PADDING;
  return `${isWide ? (width - PREVIEW_CONTENT_WIDTH) / 2 : PREVIEW_MIN_PADDING}px`;
}
