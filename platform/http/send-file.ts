import { createReadStream } from 'node:fs';
import { stat } from 'node:fs/promises';
import type { FastifyReply } from 'fastify';
import { Refusal, type RefusalId } from './refusals';

/** Sends a file of the data folder as it is read: it can be larger than the memory. */
export async function sendFile(reply: FastifyReply, file: string, type: string, missing: RefusalId) {
  const found = await stat(file).catch(() => undefined);
  if (!found) throw new Refusal(404, missing);
  return reply.headers({ 'Content-Length': found.size, 'X-Content-Type-Options': 'nosniff' }).type(type).send(createReadStream(file));
}
