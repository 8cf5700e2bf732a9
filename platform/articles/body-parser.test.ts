import Fastify from 'fastify';
import { expect, test } from 'vitest';
import { acceptArticles } from './body-parser';

const http = Fastify();
acceptArticles(http);
http.post('/', ({ body }) => ({ body }));

/** The body arrives in pieces of one length, so that a cut falls everywhere. */
const send = async (body: string, size: number) => {
  const bytes = Buffer.from(body);
  const pieces = function* () {
    for (let at = 0; at < bytes.length; at += size) yield bytes.subarray(at, at + size);
  };
  const { Readable } = await import('node:stream');
  const reply = await http.inject({
    method: 'POST',
    url: '/',
    payload: Readable.from(pieces()),
    headers: { 'content-type': 'application/json' },
  });
  return reply.json().body;
};

test.each([1, 2, 3, 7, 1000])('of an article all but its HTML is read, in pieces of %i bytes', async (size) => {
  const article = { title: 'a "b" \\', html: '<p title="x">\\"é{</p>', qmd: '"html": "é"', more: { html: 'kept' }, list: ['html', '{'] };
  expect(await send(JSON.stringify(article), size)).toEqual({ ...article, html: '' });
  expect(await send(JSON.stringify({ html: '', qmd: 'html' }, null, 2), size)).toEqual({ html: '', qmd: 'html' });
});
