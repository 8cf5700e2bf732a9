import { expect, test } from 'vitest';
import { canvasSize, leftAfterZoom, pageRead, pagesKept, pageTops, pageWidthAt, zoomToFitPage, zoomToFitWidth } from './geometry';

const wide = { width: 1400, height: 800, padding: 80 };
const a4 = { page_width: 1240, page_height: 1754 };

test.each`
  what                               | is                                                             | expected
  ${'a page'}                        | ${pageWidthAt(wide, 1)}                                        | ${1240}
  ${'a page at twice the size'}      | ${pageWidthAt(wide, 2)}                                        | ${2480}
  ${'a page in a very wide window'}  | ${pageWidthAt({ ...wide, width: 3000 }, 1)}                    | ${1290}
  ${'the zoom that shows one page'}  | ${zoomToFitPage(wide, a4)}                                     | ${(800 - 2 * 3) / 1754}
  ${'the zoom that shows one slide'} | ${zoomToFitPage(wide, { page_width: 1600, page_height: 900 })} | ${zoomToFitWidth(wide)}
  ${'the zoom that fills the width'} | ${zoomToFitWidth(wide)}                                        | ${(1400 - 2 * 9) / 1240}
  ${'pages kept at 150 %'}           | ${pagesKept(1.5)}                                              | ${2}
  ${'pages kept at 20 %'}            | ${pagesKept(0.2)}                                              | ${6}
`('$what: $expected', ({ is, expected }) => expect(is).toBe(expected));

test.each`
  before | after | scrollLeft | x       | left
  ${1}   | ${2}  | ${0}       | ${500}  | ${340}
  ${2}   | ${1}  | ${340}     | ${500}  | ${0}
  ${2}   | ${4}  | ${340}     | ${0}    | ${680}
  ${1}   | ${2}  | ${0}       | ${1000} | ${680}
`('zooming from $before to $after keeps the point at $x in place', ({ left, ...zooming }) => {
  expect(leftAfterZoom({ view: { width: 1000, height: 800, padding: 80 }, ...zooming })).toBe(left);
});

test('the pages stand one below the other, with a gap round each', () => {
  expect(pageTops([a4, { page_width: 100, page_height: 50 }], 620, 8)).toEqual({ tops: [8, 893], height: 1211 });
});

test.each`
  pages                     | scrollTop | page
  ${'higher than the view'} | ${0}      | ${1}
  ${'higher than the view'} | ${600}    | ${1}
  ${'higher than the view'} | ${800}    | ${2}
  ${'a third of it'}        | ${0}      | ${1}
  ${'a third of it'}        | ${100}    | ${1}
  ${'a third of it'}        | ${200}    | ${2}
`('$scrollTop pixels down, page $page is read where pages are $pages', ({ pages, scrollTop, page }) => {
  const offsetHeight = pages === 'higher than the view' ? 1200 : 300;
  const boxes = [0, 1, 2, 3, 4].map((i) => ({ offsetTop: i * offsetHeight, offsetHeight }));
  expect(pageRead(boxes, { clientHeight: 900, scrollTop })).toBe(page);
});

test.each`
  size            | shown   | isLimited | canvas
  ${[1654, 2339]} | ${1654} | ${false}  | ${[1654, 2339]}
  ${[1654, 2339]} | ${900}  | ${false}  | ${[1654, 2339]}
  ${[1654, 2339]} | ${774}  | ${false}  | ${[827, 1169]}
  ${[1654, 2339]} | ${150}  | ${false}  | ${[206, 292]}
  ${[1654, 2339]} | ${0}    | ${false}  | ${[1654, 2339]}
  ${[5000, 4000]} | ${5000} | ${false}  | ${[5000, 4000]}
  ${[5000, 4000]} | ${5000} | ${true}   | ${[4579, 3663]}
`(
  'a page of $size pixels of which $shown are seen is drawn on $canvas',
  ({ size: [page_width, page_height], shown, isLimited, canvas }) => {
    const { width, height } = canvasSize({ page_width, page_height }, shown, isLimited);
    expect([width, height]).toEqual(canvas);
  },
);
