import type { FastifyInstance } from 'fastify';
import { Refusal } from '../http/refusals';

export function conversionRoutes(http: FastifyInstance) {
  for (const address of ['/v1/conversions/:id', '/v1/conversions/:id/:format'])
    http.all(address, () => {
      throw new Refusal(404, 'unknown_conversion_id');
    });
}
