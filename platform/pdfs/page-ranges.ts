import { Refusal } from '../http/refusals';

/** The first and the last page of a stretch of pages. */
export type PageRange = [first: number, last: number];

/**
 * The pages that a text such as "1, 3-5, 8-, -1" names in a PDF of `count` pages, in order and none twice. Negative numbers
 * count from the end; no text means all pages.
 */
export function resolvePageRanges(text: string, count: number): PageRange[] {
  const invalid = () => new Refusal(400, 'invalid_page_ranges');
  const numberOf = (page: string) => (Number(page) < 0 ? count + 1 + Number(page) : Number(page));
  const plain = text.normalize('NFKC').replace(/\s/g, '');
  const named = plain ? plain.split(',') : ['1-'];
  const ranges = named.map((part): PageRange => {
    const [, first, dash, last] = /^(-?\d+)(-(-?\d+)?)?$/.exec(part) ?? [];
    if (!first || Number(first) === 0 || Number(last) === 0) throw invalid();
    return [numberOf(first), dash ? numberOf(last ?? '-1') : numberOf(first)];
  });
  const merged: PageRange[] = [];
  for (const [first, last] of ranges.sort((a, b) => a[0] - b[0])) {
    const [from, to] = [Math.max(1, first), Math.min(count, last)];
    if (from > to) continue;
    const before = merged.at(-1);
    if (before && from <= before[1] + 1) before[1] = Math.max(before[1], to);
    else merged.push([from, to]);
  }
  if (!merged.length) throw invalid();
  return merged;
}

/** A file of some kilobytes can name a billion pages: so they are counted before anybody lists them. */
export const countOf = (ranges: readonly PageRange[]): number => ranges.reduce((sum, [first, last]) => sum + last - first + 1, 0);

export const pagesOf = (ranges: readonly PageRange[]): number[] =>
  ranges.flatMap(([first, last]) => Array.from({ length: last - first + 1 }, (_, i) => first + i));
