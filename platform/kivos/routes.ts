import type { FastifyInstance, FastifyRequest } from 'fastify';
import type { Context } from '../context';
import { needFolder } from '../folders/rights';
import { neededTextIn, textIn } from '../http/fields';
import { ownOrigin } from '../http/own-origin';
import { Refusal } from '../http/refusals';
import { Recognition } from '../recognition/ask';
import { phrase } from '../search/passages';
import { captureRoutes } from './captures';
import { addKivo, type KivoContext, renderedImage } from './creation';
import { announceDeleted, announceKivo, kivosBefore, kivosWith, needKivo } from './records';
import { titleOf } from './titles';

/** Two texts of the longest that can be typed, which JSON may write longer. */
const LARGEST_TEXT = 32 * 2 ** 20;

type OfKivo = { Params: { id: string } };

export function kivoRoutes(http: FastifyInstance, { store, change }: Context) {
  const recognition = new Recognition();
  http.addHook('onClose', async () => recognition.close());
  const context: KivoContext = { store, change, recognition };
  const askerOf = (request: FastifyRequest) => ({ userId: request.user.userId, origin: ownOrigin(request) });

  http.get<{ Querystring: { before?: string; folder_id?: string } }>('/v1/kivos', (request) => {
    const { before, folder_id: folderId } = request.query;
    return kivosBefore(store, request.user.userId, ownOrigin(request), { before, folderId });
  });

  http.get<OfKivo>('/v1/kivos/:id', (request) => needKivo(store, request.user.userId, request.params.id, ownOrigin(request)));

  // A typed kivo. Its LaTeX stands in its text, too, which the application writes between the pair that its user chose.
  http.post('/v1/kivos/text', { bodyLimit: LARGEST_TEXT }, async (request) => {
    const latex = textIn(request.body, 'latex') ?? '';
    const text = textIn(request.body, 'text') || (latex && `$${latex}$`);
    const folderId = textIn(request.body, 'folder_id') ?? '';
    if (!text.trim()) throw new Refusal(400, 'missing_content_field');
    const asker = askerOf(request);
    if (folderId) needFolder(store, asker.userId, folderId);
    const images = { rendered: await renderedImage(context, { text, latex }) };
    return addKivo(context, asker, { text, latex, confidence: 1, images, folderId });
  });

  http.patch<OfKivo>('/v1/kivos/:id', { bodyLimit: LARGEST_TEXT }, async (request) => {
    const { body } = request;
    const { id } = request.params;
    const { userId, origin } = askerOf(request);
    const title = textIn(body, 'title')?.trim();
    const text = textIn(body, 'text');
    const latex = textIn(body, 'latex');
    const folderId = textIn(body, 'folder_id');
    if ([title, text, latex, folderId].every((field) => field === undefined)) throw new Refusal(400, 'missing_update_fields');
    if (title === '') throw new Refusal(400, 'missing_name');
    const before = needKivo(store, userId, id, origin);
    const typed = text !== undefined || latex !== undefined;
    const content = { text: text ?? before.text, latex: latex ?? before.latex };
    const rendered = typed ? await renderedImage(context, content) : undefined;
    return change((announce) => {
      // It may have been renamed, moved or deleted while it was drawn.
      const kivo = needKivo(store, userId, id, origin);
      if (folderId) needFolder(store, userId, folderId);
      const named = kivo.title !== titleOf(kivo);
      const now = new Date().toISOString();
      if (typed)
        store.run(
          `UPDATE kivos SET text = :text, latex = :latex, title = :title, modified_at = :now,
             images = iif(:rendered IS NULL, json_remove(images, '$.rendered'), json_set(images, '$.rendered', json(:rendered))) WHERE id = :id`,
          {
            id,
            ...content,
            title: named ? kivo.title : titleOf({ ...kivo, ...content }),
            now,
            rendered: rendered ? JSON.stringify(rendered) : null,
          },
        );
      if (title !== undefined) store.run('UPDATE kivos SET title = :title, modified_at = :now WHERE id = :id', { id, title, now });
      // A move is no work on the kivo, so it keeps its place in the list.
      if (folderId !== undefined) store.run('UPDATE kivos SET folder_id = :folderId WHERE id = :id', { id, folderId: folderId || null });
      const record = needKivo(store, userId, id, origin);
      announceKivo(announce, userId, record);
      return record;
    });
  });

  // Its pictures stay: notes show them. What is gone already counts as deleted.
  const remove = (userId: number, ids: string[]) =>
    change((announce) => {
      for (const id of ids) store.run('DELETE FROM kivos WHERE id = :id AND user_id = :userId', { id, userId });
      if (ids.length) announceDeleted(announce, userId, ids);
      return { message: 'deleted_kivos' };
    });
  http.delete<{ Querystring: { kivo_ids?: string | string[] } }>('/v1/kivos', ({ user, query }) =>
    remove(user.userId, [query.kivo_ids ?? []].flat()),
  );
  http.delete<OfKivo>('/v1/kivos/:id', ({ user, params }) => remove(user.userId, [params.id]));

  http.post('/v1/search/kivos', (request) => {
    const query = neededTextIn(request.body, 'query', 'missing_query');
    const found = query.trim() ? kivosWith(store, request.user.userId, ownOrigin(request), phrase(query)) : [];
    return { hits: found.map((_source) => ({ _source })) };
  });

  captureRoutes(http, context);
}
