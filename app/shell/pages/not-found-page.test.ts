// @vitest-environment jsdom
import { expect, test } from 'vitest';
import { missingThing } from './not-found-page';

test.each`
  address                                 | missing
  ${'/x/y/z'}                             | ${'the page "/x/y/z"'}
  ${'/not-found'}                         | ${'the page'}
  ${'/not-found?doc=abc&docType=notes'}   | ${'the Notes "abc"'}
  ${'/not-found?doc=abc'}                 | ${'the document "abc"'}
  ${'/not-found?doc=a&docType=undefined'} | ${'the document "a"'}
  ${'/not-found?doc=/not-found'}          | ${'the document'}
`('$address: $missing', ({ address, missing }) => {
  const [path, query = ''] = address.split('?');
  expect(missingThing(path, query)).toBe(missing);
});
