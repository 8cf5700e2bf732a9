import { expect, test } from 'vitest';
import { buildPreloadPageList } from './page-data';

test.each`
  pages  | ranges              | images
  ${120} | ${undefined}        | ${'001 … 120'}
  ${9}   | ${[]}               | ${'1 … 9'}
  ${12}  | ${[[5, 7], [1, 2]]} | ${'01 02 05 06 07'}
  ${9}   | ${[[1, 3], [2, 4]]} | ${'1 2 3 4'}
`('of $pages pages, the ranges $ranges show the images $images', async ({ pages, ranges, images }) => {
  const sizes = [{ width: 0, height: 0 }];
  const list = await buildPreloadPageList('p', pages, ranges, async () => sizes.pop() ?? { width: 800, height: 1000 });
  const names = list.map(({ image_id }) => image_id.slice(2));
  expect(names.length > 5 ? `${names[0]} … ${names.at(-1)}` : names.join(' ')).toBe(images);
  expect(list.map(({ page }) => page)).toEqual(list.map((_, index) => index + 1));
  expect(list.every(({ page_width, page_height, lines }) => page_width === 800 && page_height === 1000 && !lines)).toBe(true);
});
