import { connect } from 'node:net';
import { expect, vi } from 'vitest';
import { test } from '../testing';

test('answers that nobody reads are given up, the oldest first', { timeout: 20_000 }, async ({ platform, ann }) => {
  const { port } = new URL(await platform.http.listen({ port: 0, host: 'localhost' }));
  const { uuid } = (await ann.ask('POST', '/v2/notes', { title: 'Long', slug: 'long', content: '\u0001'.repeat(5_000_000) })).body;
  let ended = 0;
  platform.http.server.on('connection', (socket) => socket.once('close', () => ended++));
  const sockets = Array.from({ length: 12 }, () => {
    const socket = connect(Number(port), 'localhost').on('error', () => {});
    socket.write(`GET /v3/notes/${uuid} HTTP/1.1\r\nHost: localhost\r\nAuthorization: ${ann.token}\r\n\r\n`);
    return socket;
  });
  // Thirty megabytes each.
  await vi.waitFor(() => expect(ended).toBe(4), 15_000);
  expect((await ann.ask('GET', '/v2/notes')).status).toBe(200);
  for (const socket of sockets) socket.destroy();
});
