import type { FastifyInstance, FastifyRequest } from 'fastify';

/** The page's origin. The port is that of the browser's address, which another program can have forwarded to ours. */
export const ownOrigin = (request: FastifyRequest) => {
  const port = /:(\d+)$/.exec(request.headers.host ?? '')?.[1];
  return `${request.protocol}://localhost${port ? `:${port}` : ''}`;
};

/** The application keeps its cookies for `localhost`: opened as 127.0.0.1 it could not remove them and would sign in for ever. */
export function sendToLocalhost(http: FastifyInstance) {
  http.addHook('onRequest', async (request, reply) => {
    if (request.hostname !== 'localhost') return reply.redirect(ownOrigin(request) + request.url, 307);
  });
}
