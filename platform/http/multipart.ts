import multipart from '@fastify/multipart';
import type { FastifyInstance } from 'fastify';

/** Forms with files, for all signed-in routes: the package can be registered only once. Each route gives `parts` its own limits. */
export function acceptForms(http: FastifyInstance) {
  http.register(multipart, { throwFileSizeLimit: false });
}
