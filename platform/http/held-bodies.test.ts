import { once } from 'node:events';
import { connect, type Socket } from 'node:net';
import { afterEach, expect, vi } from 'vitest';
import { test as base, type Person } from '../testing';

/** Announces a body of the largest size, of which little ever comes. */
const test = base.extend('endlessSave', { scope: 'file' }, async ({ platform }) => {
  const { port } = new URL(await platform.http.listen({ port: 0, host: 'localhost' }));
  return async ({ token }: Person) => {
    const socket = connect(Number(port), 'localhost').on('error', () => {});
    const arrived = once(platform.http.server, 'request');
    const headers = ['Host: localhost', `Authorization: ${token}`, 'Content-Type: application/json', `Content-Length: ${32 * 2 ** 20}`];
    socket.write(`POST /v2/notes HTTP/1.1\r\n${headers.join('\r\n')}\r\n\r\n{`);
    await arrived;
    return socket;
  };
});
afterEach(() => void vi.useRealTimers());

test('whoever sends bodies without an end waits for himself, until one of them is given up', async ({ ann, bob, endlessSave }) => {
  const sockets: Socket[] = [];
  for (let i = 0; i < 4; i++) sockets.push(await endlessSave(ann));
  const save = (person: Person) => person.ask('POST', '/v2/notes', { title: 'A note', slug: 'a-note', content: 'Text' });
  let isAnswered = false;
  const own = save(ann).finally(() => {
    isAnswered = true;
  });
  expect((await save(bob)).status).toBe(200);
  expect((await ann.ask('GET', '/v2/notes')).status).toBe(200);
  expect(isAnswered).toBe(false);
  sockets.pop()?.destroy();
  expect((await own).status).toBe(200);
  for (const socket of sockets) socket.destroy();
});

test('a body may take half an hour, but not for ever', async ({ bob, endlessSave }) => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'], shouldAdvanceTime: true });
  const socket = await endlessSave(bob);
  const wait = async (minutes: number) => {
    await vi.advanceTimersByTimeAsync(minutes * 60_000);
    await new Promise((heard) => setTimeout(heard, 100));
  };
  await wait(30);
  expect(socket.closed).toBe(false);
  await wait(30);
  await vi.waitFor(() => expect(socket.closed).toBe(true));
});
