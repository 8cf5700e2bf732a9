// @vitest-environment jsdom
import { expect, test } from 'vitest';
import { linesToQmd, nearestMarker, pageBeginning } from './marked-text';

const line = (text: string, top_left_y: number) => ({ text, region: { top_left_x: 0, top_left_y, width: 9, height: 9 } });
const page = { image_id: '', page_width: 800, page_height: 1000 };

test('each page and each line has a marker before it, by its place in the list and on its page', () => {
  const text = linesToQmd(
    [
      { ...page, page: 3, lines: [line('\n\n# One', 0), line('\n\nTwo', 125)] },
      { ...page, page: 4, lines: [] },
    ],
    'u',
  );
  const ofPage = (number: number) => `<span class="preview-pdf-page-${number} preview-uuid-u w-0 h-0 overflow-auto"></span>`;
  const ofLine = (at: string) => `<span class="page-1 scroll-percentage-${at} preview-uuid-u h-0 w-0 overflow-hidden"></span>`;
  expect(text).toBe(`${ofPage(1)}${ofLine('0')}\n\n# One${ofLine('13')}\n\nTwo${ofPage(2)}`);
  expect(() => linesToQmd([{ ...page, page: 1 }], 'u')).toThrow();
});

const marker = (place: string) => {
  const [number, percentage] = place.split(':');
  return { className: `page-${number} scroll-percentage-${percentage} preview-uuid-page-9 h-0` };
};
test.each`
  markers        | at    | nearest
  ${'3:5 3:40'}  | ${2}  | ${undefined}
  ${'3:5 3:40'}  | ${30} | ${'3:40'}
  ${'3:10 3:20'} | ${15} | ${'3:10'}
  ${'3:-0 3:90'} | ${80} | ${'3:90'}
`('of the lines at $markers, $nearest is nearest to $at %', ({ markers, at, nearest }) => {
  expect(nearestMarker(markers.split(' ').map(marker), at)).toEqual(nearest && marker(nearest));
});

test('a page begins in its place also when the page before it ends with a footnote, which takes the marker along', () => {
  const span = (classes: string) => `<span class="${classes} preview-uuid-u"></span>`;
  document.body.innerHTML = `<div id="preview-content">
    <p>${span('preview-pdf-page-1')}${span('page-1')}One${span('page-1')}</p><h2>Two</h2><p>its text ${span('page-2')}and more</p>
    <p>${span('preview-pdf-page-3')}${span('page-3')}Three</p>
    <section class="footnotes">Note${span('preview-pdf-page-2')}${span('page-2')}</section></div>`;
  expect([1, 2, 3, 4].map((page) => pageBeginning(document, page)?.outerHTML)).toEqual([
    span('preview-pdf-page-1'),
    '<h2>Two</h2>',
    span('preview-pdf-page-3'),
    undefined,
  ]);
});
