import type { FastifyInstance } from 'fastify';

export function statusRoutes(http: FastifyInstance) {
  // Asked every few seconds by each open page, which takes any other status for "offline".
  http.get('/v1/health', () => ({ status: 'ok' }));
  http.get('/instance-host', ({ hostname }) => ({ hostname }));
}
