import { expect, test } from 'vitest';
import { staysWithDocument } from './leave-guard';

const id = '3f8c1a52-1111-4222-8333-444455556666';
const note = { id, slug: 'my-thesis', isArticle: false };

test.each`
  address                                | stays
  ${`/ann/notes/${id}/edit`}             | ${'editor'}
  ${`/ann/notes/${id}/edit?from_home=1`} | ${'editor'}
  ${`/ann/notes/${id}`}                  | ${'preview'}
  ${`/ann/notes/my-thesis-${id}`}        | ${'preview'}
  ${'/ann/notes/my-thesis/edit'}         | ${'editor'}
  ${`/ann/notes/${id}/raw`}              | ${undefined}
  ${`/ann/notes/${id}/versions`}         | ${undefined}
  ${'/ann/notes/other/edit'}             | ${undefined}
  ${`/ann/articles/${id}/edit`}          | ${undefined}
  ${'/home?'}                            | ${undefined}
`('from a note to $address: $stays', ({ address, stays }) => {
  expect(staysWithDocument(note, address)).toBe(stays);
});

test('an article has no read-only page of its own here', () => {
  const article = { id: 'x1', slug: 'a', isArticle: true };
  expect(['/ann/articles/x1/edit', '/ann/articles/x1'].map((to) => staysWithDocument(article, to))).toEqual(['editor', undefined]);
});
