import { connect } from 'node:net';
import Fastify from 'fastify';
import { expect, test, vi } from 'vitest';
import type { SignedIn } from '../accounts/sign-ins';
import { limitUnreadAnswers } from './unread-answers';

test('answers that nobody reads are given up, those of who asked for most', async () => {
  const http = Fastify({ forceCloseConnections: true });
  limitUnreadAnswers(http);
  http.get<{ Params: { userId: string } }>('/:userId', async (request) => {
    request.user = { userId: Number(request.params.userId) } as SignedIn;
    return Buffer.alloc(30_000_000);
  });
  const { port } = new URL(await http.listen({ port: 0, host: 'localhost' }));
  let ended = 0;
  const ask = (userId: number) => {
    const socket = connect(Number(port), 'localhost').on('error', () => {});
    socket.write(`GET /${userId} HTTP/1.1\r\nHost: localhost\r\n\r\n`);
    return socket;
  };
  http.server.on('connection', (socket) => socket.once('close', () => ended++));
  const slow = ask(1);
  await vi.waitFor(() => expect(slow.readableLength).toBeGreaterThan(0), 5000);
  const others = Array.from({ length: 11 }, () => ask(2));
  await vi.waitFor(() => expect(ended).toBe(4), 10_000);
  let read = 0;
  slow.on('data', (piece) => {
    read += piece.length;
  });
  await vi.waitFor(() => expect(read).toBeGreaterThan(30_000_000), 10_000);
  for (const socket of [slow, ...others]) socket.destroy();
  await http.close();
});
