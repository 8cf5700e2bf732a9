import type { AddressInfo } from 'node:net';
import mqtt from 'mqtt';
import { afterEach, expect, vi } from 'vitest';
import type { Stroke } from '../recognition/strokes/ink';
import { drawnStyles } from '../recognition/strokes/train/drawn';
import { handwriting } from '../recognition/strokes/train/expressions';
import { randomFrom } from '../recognition/strokes/train/hand';
import { test as base } from '../testing';

afterEach(() => vi.useRealTimers());

const hand = { slant: 0.1, stretch: 1, turn: 0, shake: 0.01 };
const drawn = handwriting('2+3=5', drawnStyles['drawn 0'], hand, randomFrom(1));
const payload = (strokes: Stroke[]) => ({ x: strokes.map(({ x }) => x), y: strokes.map(({ y }) => y) });

const test = base
  .extend('begin', ({ ann }) => async (strokes = drawn.slice(0, 1)) => {
    return (await ann.ask('POST', '/v1/kivos/strokes', { strokes: payload(strokes), live_drawing_client_id: 'page', folder_id: '' })).body;
  })
  .extend('go', ({ ann }) => (id: string, strokes?: Stroke[], session_completed = false) => {
    return ann.ask('PATCH', `/v1/kivos/${id}/strokes`, { strokes: strokes && payload(strokes), session_completed });
  })
  /** What all pages of ann's hear. */
  .extend('heard', async ({ platform, ann }, { onCleanup }) => {
    const { port } = new URL(await platform.http.listen({ port: 0, host: 'localhost' }));
    const page = await mqtt.connectAsync(`ws://localhost:${port}`, { reconnectPeriod: 0 });
    onCleanup(() => void page.end(true));
    const { key, channel } = (await ann.ask('GET', '/v1/channel/key')).body;
    await page.subscribeAsync(`${key}/${channel}`);
    const heard: object[] = [];
    page.on('message', (_, message) => heard.push(JSON.parse(String(message))));
    return heard;
  });

test('the pages hear when a drawing begins, is done or is given up, but not of each stroke', async ({ ann, begin, go, heard }) => {
  const first = await begin();
  await go(first.id, drawn.slice(0, 2));
  const done = (await go(first.id, drawn.slice(0, 3), true)).body;
  const second = await begin();
  await ann.ask('DELETE', `/v1/kivos/${second.id}/strokes`);
  await vi.waitFor(() => expect(heard).toHaveLength(4));
  expect(heard).toEqual([first, done, second, { kivos: [{ id: second.id, deleted: true }] }]);
});

test('a drawing is read with each stroke, and kept with all of them', async ({ ann, begin, go }) => {
  const { id, images } = await begin();
  const { body } = await go(id, drawn);
  expect(body).toMatchObject({ id, latex: '2+3=5', text: '$2+3=5$', title: '2+3=5', has_strokes: true });
  expect(body.images.original.fullsize.url).toBe(`${images.original.fullsize.url}?1`);
  expect((await go(id, undefined, true)).body).toEqual(body);
  expect((await ann.ask('GET', `/v1/kivos/${id}/strokes`)).body).toEqual(payload(drawn));
  expect(await go(id, drawn)).toMatchObject({ status: 404, body: { errors: [{ id: 'missing_strokes_session' }] } });
  await ann.ask('DELETE', `/v1/kivos/${id}/strokes`);
  expect((await ann.ask('GET', `/v1/kivos/${id}`)).status).toBe(200);
});

test('what was erased before it was finished goes', async ({ ann, begin }) => {
  const { id } = await begin();
  for (let i = 0; i < 2; i++) expect((await ann.ask('DELETE', `/v1/kivos/${id}/strokes`)).status).toBe(200);
  expect((await ann.ask('GET', `/v1/kivos/${id}`)).status).toBe(404);
});

test('after half an hour without a stroke the drawing stays as it is', async ({ ann, begin, go }) => {
  const { id } = await begin();
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 31 * 60_000 });
  expect((await go(id, drawn)).status).toBe(404);
  expect((await ann.ask('GET', `/v1/kivos/${id}/strokes`)).body.x).toHaveLength(1);
});

test('a picture is stored as it was drawn, unread', async ({ ann }) => {
  const { body } = await ann.ask('POST', '/v1/kivos/strokes', { strokes: payload(drawn), skip_ocr: true });
  expect(body).toMatchObject({ text: '', latex: '', has_strokes: true, title: expect.stringMatching(/^Kivo \d{4}-/) });
  expect(Object.keys(body.images)).toEqual(['original']);
});

test('a drawing whose first reply was lost goes on with its next stroke, and another one begins anew, however long', async ({
  platform,
}) => {
  const cleo = await platform.signUp('cleo');
  const port = (platform.http.server.address() as AddressInfo).port;
  const draw = (x: number[][]) => ({ strokes: { x, y: x }, skip_ocr: true, live_drawing_client_id: 'page' });
  const loseReply = async (x: number[][]) => {
    const cut = new AbortController();
    const headers = { authorization: cleo.token, 'content-type': 'application/json' };
    const request = { method: 'POST', headers, body: JSON.stringify(draw(x)), signal: cut.signal };
    const noticed = new Promise((done) =>
      platform.http.server.once('request', (_, reply) => {
        reply.once('close', done);
        setTimeout(() => cut.abort(), 50);
      }),
    );
    await expect(fetch(`http://localhost:${port}/v1/kivos/strokes`, request)).rejects.toThrow();
    await noticed;
  };
  const listed = async () => (await cleo.ask('GET', '/v1/kivos')).body.kivos.length;
  const long = Array.from({ length: 200 }, (_, i) => Array.from({ length: 500 }, (_, k) => i + k / 7));
  await loseReply(long);
  await cleo.ask('POST', '/v1/kivos/strokes', draw([...long, [1, 2]]));
  expect(await listed()).toBe(1);
  await loseReply(long);
  await cleo.ask('POST', '/v1/kivos/strokes', draw(Array.from({ length: 15_000 }, (_, i) => [i + 0.3])));
  expect(await listed()).toBe(3);
});
