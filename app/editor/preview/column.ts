import { PREVIEW_CONTENT_WIDTH, PREVIEW_MIN_PADDING } from '../../core/constants';
import { elementIds } from './elements';

export const rulerWidth = (): number | undefined => document.getElementById(elementIds.ruler)?.clientWidth;

/** The space at both sides of the page column: a line of text may not grow wider than can be read. */
export function columnPadding(column: HTMLElement | null): string {
  const width = column ? Number.parseFloat(getComputedStyle(column).width) || column.offsetWidth : 0;
  const isWide = width > PREVIEW_CONTENT_WIDTH + 2 * PREVIEW_MIN_PADDING;
  return `${isWide ? (width - PREVIEW_CONTENT_WIDTH) / 2 : PREVIEW_MIN_PADDING}px`;
}
