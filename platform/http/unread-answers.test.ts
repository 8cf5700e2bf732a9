import { connect } from 'node:net';
import { expect, vi } from 'vitest';
import { type Person, test } from '../testing';

test('answers that nobody reads are given up, those of who asked for most', { timeout: 60_000 }, async ({ platform, ann, bob }) => {
  const { port } = new URL(await platform.http.listen({ port: 0, host: 'localhost' }));
  let ended = 0;
  platform.http.server.on('connection', (socket) => socket.once('close', () => ended++));
  const unread = async (person: Person, length: number, times: number) => {
    const note = { title: 'Long', slug: 'long', content: '\u0001'.repeat(length) };
    const { uuid } = (await person.ask('POST', '/v2/notes', note)).body;
    return Array.from({ length: times }, () => {
      const socket = connect(Number(port), 'localhost').on('error', () => {});
      socket.write(`GET /v3/notes/${uuid} HTTP/1.1\r\nHost: localhost\r\nAuthorization: ${person.token}\r\n\r\n`);
      return socket;
    });
  };
  const [slow] = await unread(bob, 3_000_000, 1);
  // Thirty megabytes each.
  const sockets = await unread(ann, 5_000_000, 12);
  await vi.waitFor(() => expect(ended).toBe(4), 40_000);
  expect((await ann.ask('GET', '/v2/notes')).status).toBe(200);
  let read = 0;
  slow.on('data', (piece) => {
    read += piece.length;
  });
  await vi.waitFor(() => expect(read).toBeGreaterThan(18_000_000));
  for (const socket of [slow, ...sockets]) socket.destroy();
});
