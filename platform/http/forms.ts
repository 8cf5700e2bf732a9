import multipart from '@fastify/multipart';
import type { FastifyInstance } from 'fastify';

/** Strangers send these, too, and a megabyte of fields takes a quarter of a second to read. */
const LARGEST_PLAIN = 2 ** 16;

/** The forms of plain pages. */
export function acceptForms(http: FastifyInstance) {
  const options = { parseAs: 'string', bodyLimit: LARGEST_PLAIN } as const;
  http.addContentTypeParser('application/x-www-form-urlencoded', options, (_request, body, done) =>
    done(null, Object.fromEntries(new URLSearchParams(String(body)))),
  );
}

/** Each can hold a megabyte, which waits in the memory of the platform. */
const MOST_FIELDS = 20;

/** Forms with files, for all signed-in routes: the package can be registered only once. Each route gives `parts` its own limits. */
export function acceptFiles(http: FastifyInstance) {
  http.register(multipart, { throwFileSizeLimit: false, limits: { fields: MOST_FIELDS } });
  // What fails in the midst of a form leaves the rest of it in the connection. There the answer would wait for it, and so would the next request.
  http.addHook('onError', async ({ raw }) => {
    raw.unpipe();
    raw.resume();
  });
}
