import type { FastifyInstance } from 'fastify';
import { Refusal } from '../http/refusals';

export function pdfRoutes(http: FastifyInstance) {
  http.get('/v1/pdfs', () => ({ pdfs: [], pagination: { older_query: '' } }));
  for (const address of ['/v1/pdfs/:id', '/v1/pdfs/:id/*'])
    http.all(address, () => {
      throw new Refusal(404, 'unknown_pdf_id');
    });
}

export function conversionRoutes(http: FastifyInstance) {
  for (const address of ['/v1/conversions/:id', '/v1/conversions/:id/:format'])
    http.all(address, () => {
      throw new Refusal(404, 'unknown_conversion_id');
    });
}
