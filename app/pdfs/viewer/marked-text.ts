import type { PdfPageRecord } from './page-data';

// Both views of a PDF are kept at one place by empty elements within its text: one before each page, one before each line.

export const pageMarkerClass = 'preview-pdf-page';
const pageMarker = (page: number, uuid: string) =>
  `<span class="${pageMarkerClass}-${page} preview-uuid-${uuid} w-0 h-0 overflow-auto"></span>`;
const lineMarker = (page: number, percentage: number, uuid: string) =>
  `<span class="page-${page} scroll-percentage-${percentage} preview-uuid-${uuid} h-0 w-0 overflow-hidden"></span>`;

/** The text of all pages, with its markers. */
export const linesToQmd = (pages: readonly PdfPageRecord[], uuid: string): string =>
  pages
    .map(({ lines, page_height }, index) => {
      if (!lines) throw new Error('The page has not been read.');
      const text = lines.map(({ text, region }) => {
        const percentage = Math.round((region.top_left_y / page_height) * 100);
        return lineMarker(index + 1, percentage, uuid) + text;
      });
      return pageMarker(index + 1, uuid) + text.join('');
    })
    .join('');

export interface Place {
  page: number;
  /** Of the page's height. */
  percentage: number;
}
/** What the class of a line's marker says. */
export function placeOf(className: string): Place {
  const [, page = '0'] = /(?:^|\s)page-(\d+)/.exec(className) ?? [];
  const [, percentage = '0'] = /(?:^|\s)scroll-percentage--?(\d+)/.exec(className) ?? [];
  return { page: Number(page), percentage: Number(percentage) };
}
export const pageOfMarker = (className: string): number => Number(/preview-pdf-page-(\d+)/.exec(className)?.[1] ?? 0);

/** The marker that is nearest to a place of its page; nothing when the page's beginning is. */
export function nearestMarker<T extends { className: string }>(markers: readonly T[], percentage: number): T | undefined {
  let nearest: T | undefined;
  let distance = Math.abs(percentage);
  for (const marker of markers) {
    const away = Math.abs(placeOf(marker.className).percentage - percentage);
    if (away < distance) [nearest, distance] = [marker, away];
  }
  return nearest;
}

/** The markers that stand where their page does. Those behind the last footnote of a page go with it to the end of the text. */
export const markersInPlace = (of: ParentNode, selector: string) =>
  [...of.querySelectorAll<HTMLElement>(selector)].filter((marker) => !marker.closest('.footnotes'));

/** Where a page begins in the text: its marker or, when that went away with a footnote, the block behind the page before it. */
export function pageBeginning(text: ParentNode, page: number): Element | undefined {
  const [own] = markersInPlace(text, `[class^="${pageMarkerClass}-${page} "]`);
  if (own) return own;
  const [line] = markersInPlace(text, `span[class^="page-${page} "]`);
  if (!line) return undefined;
  const all = markersInPlace(text, '[class*="preview-uuid-"]');
  const blockOf = (marker?: Element) => marker?.closest('#preview-content > *');
  const last = blockOf(all[all.indexOf(line) - 1]);
  return last && last !== blockOf(line) ? (last.nextElementSibling ?? line) : line;
}
