import { randomUUID } from 'node:crypto';
import type { FastifyInstance } from 'fastify';
import type { Context } from '../context';
import { fieldsOf, neededTextIn } from '../http/fields';
import { ownOrigin } from '../http/own-origin';
import { searchInKivos, searchKivos } from './kivo-search';
import { searchInNotes, searchPassages } from './note-search';
import { indexPages } from './page-index';
import { searchInPdfs, searchPdfPassages } from './pdf-search';

const MOST_REMEMBERED = 200;

/** The application sends a number, or the text of one from its address, or null. */
function countIn(body: unknown, name: string): number | undefined {
  const count = Number.parseInt(String(fieldsOf(body)[name]), 10);
  return count >= 0 ? count : undefined;
}

/** Some paste a whole document. To look for all of it would hold everybody up. */
const LONGEST_QUERY = 1000;
const queryIn = (body: unknown) => neededTextIn(body, 'query', 'missing_query').slice(0, LONGEST_QUERY);

export function searchRoutes(http: FastifyInstance, { store, jobs }: Context) {
  http.addHook('onReady', async () => {
    indexPages(store, () => jobs.ready).catch((error) => console.error('Searches in PDFs take longer until the next start:', error));
  });

  // The search boxes of the lists.
  http.post('/v1/search/notes', async ({ user, body }) => ({
    hits: await searchInNotes(store, user.userId, queryIn(body), countIn(body, 'size'), countIn(body, 'from')),
  }));
  http.post('/v1/search/pdfs', async ({ user, body }) => ({
    hits: await searchInPdfs(store, user.userId, queryIn(body), countIn(body, 'size'), countIn(body, 'from')),
  }));
  http.post('/v1/search/kivos', async (request) => {
    const found = await searchInKivos(store, request.user.userId, ownOrigin(request), queryIn(request.body));
    return { hits: found.map((_source) => ({ _source })) };
  });

  // The search of the home screen reads a stream of events. Ours is one event with all that was found.
  http.post('/v4/search', async (request, reply) => {
    const { body } = request;
    const { userId } = request.user;
    const query = queryIn(body);
    const { size = null, from = null, generative = false, filters } = fieldsOf(body);
    const wants = (kind: string) => (filters as Record<string, { enabled?: boolean } | undefined> | undefined)?.[kind]?.enabled !== false;
    const search = (kind: string, find: typeof searchPassages | typeof searchPdfPassages) =>
      wants(kind) ? find(store, userId, query, countIn(body, 'size'), countIn(body, 'from')) : [];
    const [notes, pdfs] = [await search('notes', searchPassages), await search('pdfs', searchPdfPassages)];
    const kivos = wants('kivos')
      ? await searchKivos(store, userId, ownOrigin(request), query, countIn(body, 'size'), countIn(body, 'from'))
      : [];
    const id = randomUUID();
    const remembered = JSON.stringify({ query: { query, from, size }, generative, filters });
    store.transaction(() => {
      store.run('INSERT INTO searches (id, user_id, request, created_at) VALUES (:id, :userId, :request, :now)', {
        id,
        userId,
        request: remembered,
        now: new Date().toISOString(),
      });
      store.run(
        `DELETE FROM searches WHERE user_id = :userId AND id NOT IN
         (SELECT id FROM searches WHERE user_id = :userId ORDER BY created_at DESC LIMIT ${MOST_REMEMBERED})`,
        { userId },
      );
    });
    const event = { model: 'retrieval', search_id: id, notes, pdfs, kivos };
    return reply.type('text/event-stream').send(`data: ${JSON.stringify(event)}\n\n`);
  });

  http.get('/v4/search', ({ user: { userId } }) => {
    const rows = store.all<{ id: string; request: string; created_at: string }>(
      'SELECT id, request, created_at FROM searches WHERE user_id = :userId ORDER BY created_at DESC',
      { userId },
    );
    return {
      searches: rows.map(({ id, request, created_at }) => ({
        created_at,
        info: { search_id: id, query_classification: 'local', request: JSON.parse(request), generative: { generative: '' } },
      })),
    };
  });

  const forget = (userId: number, ids: string[]) => {
    for (const id of ids) store.run('DELETE FROM searches WHERE id = :id AND user_id = :userId', { id, userId });
    return { message: 'deleted_searches' };
  };
  http.delete<{ Querystring: { search_ids?: string | string[] } }>('/v4/search', ({ user, query }) =>
    forget(user.userId, [query.search_ids ?? []].flat()),
  );
  http.delete<{ Params: { id: string } }>('/v4/search/:id', ({ user, params }) => forget(user.userId, [params.id]));
}
