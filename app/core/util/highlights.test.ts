import { expect, test } from 'vitest';
import { mergeHighlightRanges, searchResultHeader } from './highlights';

const ranges = (text: string) =>
  text.split(' ').map((range) => {
    const [, start, end, open] = /^(\d+)-(\d+)(\D*)$/.exec(range) ?? [];
    return { start: Number(start), end: Number(end), ...(open && { delimiter: { open, close: open } }) };
  });
const shown = (list: ReturnType<typeof ranges>) =>
  list.map(({ start, end, delimiter }) => `${start}-${end}${delimiter?.open ?? ''}`).join(' ');

test.each`
  hits                 | marks
  ${'10-12 0-3 5-8'}   | ${'0-12'}
  ${'0-3 8-9'}         | ${'0-3 8-9'}
  ${'0-9 2-4'}         | ${'0-9'}
  ${'0-0'}             | ${''}
  ${'0-3$ 4-6$ 7-9$$'} | ${'0-6$ 7-9$$'}
  ${'0-3 4-6$'}        | ${'0-3 4-6$'}
  ${'0-3$ 4-6'}        | ${'0-6$'}
`('$hits', ({ hits, marks }) => {
  expect(shown(mergeHighlightRanges(ranges(hits)))).toBe(marks);
});

test('the headings of a search hit stand in one line, marks included', () => {
  const { header, highlights } = searchResultHeader({
    paragraph_info: { heading1: 'Groups', title: 'Algebra', section: '' },
    matches: { 'paragraph_info.heading1': ranges('0-2 3-6'), 'paragraph_info.title': ranges('0-7') },
  });
  expect(header).toBe('Algebra › Groups');
  expect(highlights.map(({ start, end }) => header.slice(start, end))).toEqual(['Algebra', 'Groups']);
});
