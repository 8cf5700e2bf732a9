import type { RootStore } from '../../core/root/root-store';

/** The viewer of page images. */
export class PDFViewByImages {
  /** The page last seen, by the PDF's id. */
  lastOpenedPdfPages: Record<string, number> = {};

  constructor(readonly rootStore: RootStore) {}
}
