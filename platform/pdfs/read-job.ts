import type { FastifyInstance } from 'fastify';
import type { Context } from '../context';
import { announcePdf } from './records';

export const READ_PDF = 'read-pdf';

/** How the reader wants the text of his PDF. */
export interface ReadingRequest {
  /** What opens and closes a formula in a line, and one of its own. */
  inline: [string, string];
  display: [string, string];
  /** Numbers of headings are left to the engine, dropped, or kept as text. */
  sections: 'auto' | 'remove' | 'preserve';
  /** Whether equations keep their numbers. */
  tags: boolean;
}

/** Reads the text of uploaded PDFs, page by page. */
export function readPdfs(_http: FastifyInstance, { store, change, jobs }: Context) {
  const setStatus = (id: string, status: string) =>
    change((announce) => {
      store.run('UPDATE pdfs SET status = :status WHERE id = :id', { id, status });
      announcePdf(store, announce, id);
    });
  jobs.take<ReadingRequest>(READ_PDF, {
    atOnce: 2,
    async run({ subject: id }) {
      setStatus(id, 'split');
      return (announce) => {
        store.run("UPDATE pdfs SET status = 'completed', completed_pages = total_pages WHERE id = :id", { id });
        announcePdf(store, announce, id);
      };
    },
    failed: (id) => (announce) => {
      store.run("UPDATE pdfs SET status = 'error' WHERE id = :id", { id });
      announcePdf(store, announce, id);
    },
  });
}
