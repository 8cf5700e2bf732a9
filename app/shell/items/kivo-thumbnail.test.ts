import { expect, test } from 'vitest';
import { kivoRowHeight, kivoThumbnail } from './kivo-thumbnail';

const picture = (url: string, width = 0, height = 0) => ({ fullsize: { url }, thumbnail: { url, width, height } });
const original_local = { fullsize: { url: 'local', filesize: 1, height: 300, width: 300 }, thumbnail: { height: 60, width: 60 } };

test.each`
  images                                                          | status         | url          | height
  ${{ original: picture('o', 400, 100), rendered: picture('r') }} | ${'completed'} | ${'o'}       | ${88}
  ${{ original: picture('o', 400, 100) }}                         | ${'pending'}   | ${'local'}   | ${88}
  ${{ rendered: picture('r', 50, 20) }}                           | ${'completed'} | ${'r'}       | ${82}
  ${undefined}                                                    | ${'completed'} | ${undefined} | ${94}
`('a kivo that is $status with $images shows "$url" in a row of $height px', ({ images, status, url, height }) => {
  const kivo = { id: 'k', status, images, original_local };
  expect([kivoThumbnail(kivo), kivoRowHeight(kivo, 250)]).toEqual([url, height]);
});
