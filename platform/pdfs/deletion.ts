import { rm } from 'node:fs/promises';
import type { FastifyInstance } from 'fastify';
import { userChannels } from '../channels/names';
import type { Context } from '../context';
import { CONVERT } from '../conversions/convert-job';
import { pdfFolder } from './files';
import { READ_PDF } from './read-job';
import { deleteOldTempFiles } from './temp-files';

const FORGET_PDF = 'forget-pdf';
const HOUR = 3_600_000;
const DAY = 24 * HOUR;

/** A PDF that is gone already is deleted, too. */
export function deletePdf({ store, change, jobs }: Context, userId: number, id: string): void {
  change((announce) => {
    if (!store.run('DELETE FROM pdfs WHERE id = :id AND user_id = :userId', { id, userId }).changes) return;
    jobs.cancel(READ_PDF, id);
    jobs.cancel(CONVERT, id);
    store.run('DELETE FROM conversions WHERE id = :id', { id });
    jobs.add(FORGET_PDF, id);
    announce(userChannels(userId).pdfs, { id, deleted: true });
  });
  jobs.wake();
}

export function forgetPdfs(http: FastifyInstance, context: Context) {
  const { store, jobs } = context;
  jobs.take(FORGET_PDF, {
    atOnce: 1,
    async run({ subject: id, signal }) {
      await rm(pdfFolder(store.folder, id), { recursive: true, force: true });
      // The index takes a while to forget a page, so the platform answers in between.
      const somePages = 'DELETE FROM pdf_pages WHERE id IN (SELECT id FROM pdf_pages WHERE pdf_id = :id LIMIT 5)';
      while (!signal.aborted && store.run(somePages, { id }).changes) await new Promise((done) => setImmediate(done));
      return () => {};
    },
    failed: () => () => {},
  });

  /** Nobody sees PDFs that couldn't be read, nor uploads that were never finished. */
  const tidy = () => {
    const failed = store.all<{ id: string; userId: number }>(
      "SELECT id, user_id AS userId FROM pdfs WHERE status = 'error' AND created_at < :yesterday",
      { yesterday: new Date(Date.now() - DAY).toISOString() },
    );
    for (const { id, userId } of failed) deletePdf(context, userId, id);
    deleteOldTempFiles(store.folder).catch(console.error);
  };
  const hourly = setInterval(tidy, HOUR).unref();
  http.addHook('onReady', async () => tidy());
  http.addHook('onClose', async () => clearInterval(hourly));
}
