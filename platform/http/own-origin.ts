import type { FastifyInstance, FastifyRequest } from 'fastify';

/** The page's origin as the browser knows it: another program, or a proxy, can have forwarded its address to ours. */
export const ownOrigin = ({ protocol, host }: FastifyRequest) => `${protocol}://${host}`;

/** One machine has one name, so that whoever is signed in on `localhost` is so at its numbers too: cookies belong to a name. */
export function sendToLocalhost(http: FastifyInstance) {
  http.addHook('onRequest', async (request, reply) => {
    if (/^(?:127\.0\.0\.1|\[::1\])(?::\d+)?$/.test(request.host))
      return reply.redirect(ownOrigin(request).replace(/127\.0\.0\.1|\[::1\]/, 'localhost') + request.url, 307);
  });
}
