import { expect } from 'vitest';
import { routesOf, test } from '../testing';
import { fitting, needSize } from './limits';

const nested = (levels: number): unknown => (levels ? [nested(levels - 1)] : 0);
const tooMuch = {
  'a long text': 'a'.repeat(10_001),
  'a long name': { ['a'.repeat(10_001)]: 0 },
  'many values': Array(1001).fill(0),
  'lists in lists': nested(10),
};

test.for(Object.entries(tooMuch))('every route refuses %s, in whatever field it comes', async ([, value], { platform, ann }) => {
  const writing = routesOf(platform.http).filter(([method, address]) => method !== 'GET' && address !== '*');
  expect(writing.length).toBeGreaterThan(40);
  for (const [method, url] of writing) {
    const headers = { authorization: ann.token, cookie: ann.cookie };
    const reply = await platform.http.inject({ method, url, headers, payload: { any: value } });
    expect([method, url, reply.statusCode, reply.body]).toEqual([method, url, 400, expect.stringMatching(/This is too long/)]);
  }
});

test.for(['/v1/user/feedback', '/v1/kivos-multipart', '/v1/pdfs'])('the form of %s refuses a long field', async (address, { ann }) => {
  const form = new FormData();
  form.set('any', 'a'.repeat(10_001));
  expect(await ann.ask('POST', address, form)).toMatchObject({ status: 400, body: { errors: [{ id: 'too_long' }] } });
});

const numbers = (strokes: number, each: number) => Array.from({ length: strokes }, () => Array(each).fill(0.5));

test.for([
  ['a drawing that took an hour', { strokes: { x: numbers(2000, 100), y: numbers(2000, 100) } }],
  ['a paper of 3,000 authors', { authors: 'A. Einstein, '.repeat(3000), qmd: 'a'.repeat(5_242_880) }],
  ['an article whose picture stands in its head', { image_url: `data:image/png;base64,${'a'.repeat(500_000)}` }],
  ['a photo', { src: `data:image/jpeg;base64,${'a'.repeat(14_000_000)}` }],
  ['a pasted document in a search', { query: 'a '.repeat(500_000) }],
] as const)('%s is taken', ([, body]) => {
  expect(() => needSize(body)).not.toThrow();
});

test.each`
  lengths                   | listed
  ${[]}                     | ${0}
  ${[9_000_000, 1]}         | ${1}
  ${[3_000_000, 2_000_000]} | ${2}
  ${[3_000_000, 2_000_001]} | ${1}
`('of entries of the lengths $lengths an answer lists $listed', ({ lengths, listed }) => {
  expect(fitting<number>(lengths, (length) => length)).toEqual(lengths.slice(0, listed));
});
