export interface HighlightRange {
  start: number;
  end: number;
  delimiter?: { open: string; close: string };
}

/** Joins ranges that overlap or lie close together, so that a hit of several words is one mark. */
export function mergeHighlightRanges<Range extends HighlightRange>(ranges: Range[]): Range[] {
  const merged: Range[] = [];
  for (const range of ranges.sort((a, b) => a.start - b.start)) {
    const last = merged.at(-1);
    const { delimiter } = range;
    const sameFormula = !delimiter || (delimiter.open === last?.delimiter?.open && delimiter.close === last.delimiter.close);
    if (last && range.start - last.end < 5 && sameFormula) last.end = Math.max(last.end, range.end);
    else merged.push({ ...range });
  }
  return merged.filter(({ start, end }) => start || end);
}

const HEADINGS = 'title heading1 section heading2 subsection heading3 subsubsection heading4 heading5 heading6'.split(' ');

export interface SearchHitHeadings {
  paragraph_info?: Record<string, string | null | undefined>;
  /** Where the search matched, by the name of the field. */
  matches?: Record<string, HighlightRange[] | undefined>;
}

/** The headings above a search hit in one line, with the matched places marked. */
export function searchResultHeader({ paragraph_info = {}, matches = {} }: SearchHitHeadings) {
  let header = '';
  const highlights: (HighlightRange & { highlight_color: string; text_color: string })[] = [];
  for (const heading of HEADINGS) {
    const text = paragraph_info[heading];
    if (!text) continue;
    if (header) header += ' › ';
    const offset = header.length;
    const shifted = (matches[`paragraph_info.${heading}`] ?? []).map((range) => ({
      ...range,
      start: range.start + offset,
      end: range.end + offset,
      highlight_color: 'var(--textHighlightColor)',
      text_color: 'var(--content-01)',
    }));
    highlights.push(...mergeHighlightRanges(shifted));
    header += text;
  }
  return { header, highlights };
}
