import type { FastifyInstance } from 'fastify';
import type { Child } from '../../jobs/child';
import { pdfChild } from '../pdf-child';
import type { ReadingNews, ReadingRequest } from './child';

type Reader = Child<ReadingRequest, void, ReadingNews>;

const MEMORY_MB = 1024;
const LONGEST_PAGE = 120_000;
const IDLE = 15_000;
/** Files up to this size share processes. */
const SMALL_MB = 100;

/** Processes that read PDFs. One that has done its work waits a little for the next file: the engine takes a second to start. */
export function pdfReaders(http: FastifyInstance) {
  const free = new Set<Reader>();
  const start = (fileMb: number): Reader =>
    pdfChild(new URL('./child.ts', import.meta.url), {
      // The library holds the whole file.
      memory: Math.round(MEMORY_MB + 1.5 * fileMb),
      longest: LONGEST_PAGE,
      idle: IDLE,
      background: true,
    });
  http.addHook('onClose', async () => {
    for (const reader of free) reader.close();
  });

  return async (
    request: ReadingRequest,
    { fileMb, signal, news }: { fileMb: number; signal: AbortSignal; news: (news: ReadingNews) => void },
  ) => {
    signal.throwIfAborted();
    const [waiting] = fileMb <= SMALL_MB ? free : [];
    const reader = waiting ?? start(Math.max(fileMb, SMALL_MB));
    free.delete(reader);
    const stop = () => reader.close();
    signal.addEventListener('abort', stop);
    try {
      await reader.ask(request, { news });
      if (fileMb <= SMALL_MB) free.add(reader);
      else reader.close();
    } catch (error) {
      reader.close();
      throw error;
    } finally {
      signal.removeEventListener('abort', stop);
    }
  };
}
