import type { PdfHit } from '../core/router/pdf-hit-address';
import type { RootStore } from '../root/root-store';
import { DocumentSearch, type FoundPlace } from './in-documents/document-search';

interface SentPdfHit extends PdfHit {
  filename: string;
  /** Its number on the page. */
  line: number;
  text: string;
}
export type PdfSearchHit = SentPdfHit & FoundPlace;

const MOST_HITS = 1000;

/** The search box of the PDFS tab. */
export class PdfsSearchStore extends DocumentSearch<
  SentPdfHit,
  PdfSearchHit,
  { pdf_uuid: string; pdf_filename: string; results: PdfSearchHit[] }
> {
  constructor(rootStore: RootStore) {
    const page = { size: MOST_HITS, from: 0 };
    super(rootStore, {
      path: '/v1/search/pdfs',
      queryParam: 'pdfs_query',
      firstPage: page,
      clearedPage: page,
      toHit: (sent) => {
        const { top_left_x, top_left_y, width, height } = sent.region;
        return { ...sent, hash: [sent.pdf_uuid, sent.page, sent.line, top_left_x, top_left_y, width, height].join('-') };
      },
      fileOf: ({ pdf_uuid, filename }) => ({ id: pdf_uuid, name: filename }),
      toGroup: (pdf_uuid, pdf_filename, results) => ({ pdf_uuid, pdf_filename, results }),
      clearMarks: ({ pdfViewByImages }) => pdfViewByImages.clearHighlightByContour(),
    });
  }

  /** Resolves when its answer, or the one to a later text, is there. */
  search = (query: string, size?: number, from?: number): Promise<void> => {
    this.setQuery(query);
    if (size) this.size = size;
    if (from) this.from = from;
    return this.searchFromApi();
  };
}
