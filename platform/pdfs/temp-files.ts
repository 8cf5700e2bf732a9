import { closeSync, fstatSync, ftruncateSync, mkdirSync, openSync, writeFileSync } from 'node:fs';
import { readdir, stat } from 'node:fs/promises';
import { join } from 'node:path';
import type { FastifyInstance } from 'fastify';
import type { Context } from '../context';
import { Refusal } from '../http/refusals';
import { deleteOld } from '../store/tidying';

type OfFile = { Params: { uuid: string }; Querystring: { offset?: string } };

export const LARGEST_PDF = 2 ** 30;
const LARGEST_SLICE = 8 * 2 ** 20;

/** Files on their way to become PDFs. */
const folderOf = (data: string, userId: number) => join(data, 'temp_files', String(userId));

export function tempFile(data: string, userId: number, uuid: string): string {
  if (!/^[\w-]{8,64}$/.test(uuid)) throw new Refusal(400, 'invalid_uuid');
  mkdirSync(folderOf(data, userId), { recursive: true });
  return join(folderOf(data, userId), uuid);
}

/**
 * Adds a slice that begins at `offset`. One that came before, or out of turn, changes nothing: after a time-out the browser
 * sends a slice again while the first copy may still arrive.
 */
function append(file: string, slice: Buffer, offset?: number): void {
  const opened = openSync(file, 'a');
  try {
    const { size } = fstatSync(opened);
    if (offset !== undefined && offset !== size) return;
    if (size + slice.length > LARGEST_PDF) throw new Refusal(413, 'invalid_request_body');
    try {
      writeFileSync(opened, slice);
    } catch (error) {
      // The disk is full. Half a slice would keep the same one from being added later.
      ftruncateSync(opened, size);
      throw error;
    }
  } finally {
    closeSync(opened);
  }
}

export function tempFileRoutes(http: FastifyInstance, { store }: Context) {
  http.get<OfFile>('/v1/temp_files/:uuid', async ({ user, params }) => {
    const file = await stat(tempFile(store.folder, user.userId, params.uuid)).catch(() => undefined);
    if (!file) throw new Refusal(404, 'unknown_pdf_id');
    return { file_size: file.size };
  });
  // In a scope of its own: no other route takes bare bytes.
  http.register(async (scope) => {
    scope.addContentTypeParser('application/octet-stream', { parseAs: 'buffer' }, (_request, body, done) => done(null, body));
    scope.post<OfFile>('/v1/temp_files/:uuid/content', { bodyLimit: LARGEST_SLICE }, ({ user, params, query, body }) => {
      if (!Buffer.isBuffer(body)) throw new Refusal(400, 'invalid_request_body');
      const offset = query.offset === undefined ? undefined : Number(query.offset);
      append(tempFile(store.folder, user.userId, params.uuid), body, offset);
      return { message: 'saved_temp_file' };
    });
  });
}

/** Uploads that nobody has finished within a day. */
export async function deleteOldTempFiles(data: string): Promise<void> {
  const all = join(data, 'temp_files');
  for (const user of await readdir(all).catch(() => [])) await deleteOld(join(all, user));
}
