import type { FastifyInstance } from 'fastify';

export function searchRoutes(http: FastifyInstance) {
  http.get('/v4/search', () => ({ searches: [] }));
}
