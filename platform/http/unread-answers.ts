import type { ServerResponse } from 'node:http';
import { finished } from 'node:stream';
import type { FastifyInstance } from 'fastify';

/** In bytes, of all answers together: each is read in a moment, even by many phones. Files are none of them, since they are sent in pieces. */
const MOST_UNREAD = 256 * 2 ** 20;

/**
 * An answer lies in the memory until somebody has read it. When there are too many, the oldest are given up: whoever still wants one asks
 * again.
 */
export function limitUnreadAnswers(http: FastifyInstance) {
  const unread = new Map<ServerResponse, number>();
  let total = 0;
  const forget = (answer: ServerResponse) => {
    total -= unread.get(answer) ?? 0;
    unread.delete(answer);
  };
  http.addHook('onSend', async (_request, { raw }, payload) => {
    if (typeof payload !== 'string' && !Buffer.isBuffer(payload)) return;
    total += payload.length;
    unread.set(raw, payload.length);
    finished(raw, () => forget(raw));
    for (const oldest of unread.keys()) {
      if (total <= MOST_UNREAD || oldest === raw) break;
      oldest.destroy();
      forget(oldest);
    }
  });
}
