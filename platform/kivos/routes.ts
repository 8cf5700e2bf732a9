import type { FastifyInstance } from 'fastify';
import { Refusal } from '../http/refusals';

export function kivoRoutes(http: FastifyInstance) {
  http.get('/v1/kivos', () => ({ kivos: [], pagination: { older_query: '' } }));
  http.all('/v1/kivos/:id', () => {
    throw new Refusal(404, 'kivo_id_not_found');
  });
}
