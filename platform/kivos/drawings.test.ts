import mqtt from 'mqtt';
import { afterAll, afterEach, beforeAll, expect, test, vi } from 'vitest';
import type { Stroke } from '../recognition/strokes/ink';
import { drawnStyles } from '../recognition/strokes/train/drawn';
import { handwriting } from '../recognition/strokes/train/expressions';
import { randomFrom } from '../recognition/strokes/train/hand';
import { type Person, testPlatform } from '../testing';

let platform: Awaited<ReturnType<typeof testPlatform>>;
let ann: Person;
beforeAll(async () => {
  platform = await testPlatform();
  ann = await platform.signUp('ann');
});
afterAll(() => platform.close());
afterEach(() => vi.useRealTimers());

const hand = { slant: 0.1, stretch: 1, turn: 0, shake: 0.01 };
const drawn = handwriting('2+3=5', drawnStyles['drawn 0'], hand, randomFrom(1));
const payload = (strokes: Stroke[]) => ({ x: strokes.map(({ x }) => x), y: strokes.map(({ y }) => y) });
const begin = async (strokes = drawn.slice(0, 1)) =>
  (await ann.ask('POST', '/v1/kivos/strokes', { strokes: payload(strokes), live_drawing_client_id: 'page', folder_id: '' })).body;
const go = (id: string, strokes?: Stroke[], session_completed = false) =>
  ann.ask('PATCH', `/v1/kivos/${id}/strokes`, { strokes: strokes && payload(strokes), session_completed });

/** Hears what all pages of ann's hear. */
async function listen() {
  const { port } = new URL(await platform.http.listen({ port: 0, host: 'localhost' }));
  const page = await mqtt.connectAsync(`ws://localhost:${port}`, { reconnectPeriod: 0 });
  const { key, channel } = (await ann.ask('GET', '/v1/channel/key')).body;
  await page.subscribeAsync(`${key}/${channel}`);
  const heard: object[] = [];
  page.on('message', (_, message) => heard.push(JSON.parse(String(message))));
  return { heard, close: () => page.end(true) };
}

test('the pages hear when a drawing begins, is done or is given up, but not of each stroke', async () => {
  const { heard, close } = await listen();
  const first = await begin();
  await go(first.id, drawn.slice(0, 2));
  const done = (await go(first.id, drawn.slice(0, 3), true)).body;
  const second = await begin();
  await ann.ask('DELETE', `/v1/kivos/${second.id}/strokes`);
  await vi.waitFor(() => expect(heard).toHaveLength(4));
  expect(heard).toEqual([first, done, second, { kivos: [{ id: second.id, deleted: true }] }]);
  close();
});

test('a drawing is read with each stroke, and kept with all of them', async () => {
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

test('what was erased before it was finished goes', async () => {
  const { id } = await begin();
  for (let i = 0; i < 2; i++) expect((await ann.ask('DELETE', `/v1/kivos/${id}/strokes`)).status).toBe(200);
  expect((await ann.ask('GET', `/v1/kivos/${id}`)).status).toBe(404);
});

test('after half an hour without a stroke the drawing stays as it is', async () => {
  const { id } = await begin();
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 31 * 60_000 });
  expect((await go(id, drawn)).status).toBe(404);
  expect((await ann.ask('GET', `/v1/kivos/${id}/strokes`)).body.x).toHaveLength(1);
});

test('a picture is stored as it was drawn, unread', async () => {
  const { body } = await ann.ask('POST', '/v1/kivos/strokes', { strokes: payload(drawn), skip_ocr: true });
  expect(body).toMatchObject({ text: '', latex: '', has_strokes: true, title: expect.stringMatching(/^Kivo \d{4}-/) });
  expect(Object.keys(body.images)).toEqual(['original']);
});
