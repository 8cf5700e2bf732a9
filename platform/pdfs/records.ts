import type { Announce } from '../channels/changes';
import { userChannels } from '../channels/names';
import { folderIdsFrom } from '../folders/records';
import { Refusal } from '../http/refusals';
import type { Store } from '../store/store';
import type { PageRange } from './page-ranges';

/** "split": its pages can be looked at, while its text waits to be read or is being read. That ends as "completed" or "error". */
export type PdfStatus = 'split' | 'completed' | 'error';

export interface PdfRecord {
  id: string;
  input_file: string;
  status: PdfStatus;
  /** "" is the root. */
  folder_id: string;
  created_at: string;
  modified_at: string;
  /** All pages of the file; `total_pages` are those that are read. */
  num_pages_pdf: number;
  page_ranges: PageRange[];
  total_pages: number;
  completed_pages: number;
  /** The page images are named by this id and the page. Nobody can guess it, since images are loaded without a token. */
  ocr_pdf_id: string;
  output_formats?: Record<string, string>;
}
type PdfRow = Omit<PdfRecord, 'folder_id' | 'page_ranges' | 'output_formats'> & { folder_id: string | null; page_ranges: string };

/** Where the fields of a record are stored. */
const columnOf: Record<keyof PdfRow, string> = {
  id: 'id',
  input_file: 'input_file',
  status: 'status',
  folder_id: 'folder_id',
  created_at: 'created_at',
  modified_at: 'modified_at',
  num_pages_pdf: 'num_pages',
  page_ranges: 'page_ranges',
  total_pages: 'total_pages',
  completed_pages: 'completed_pages',
  ocr_pdf_id: 'images_id',
};
const columns = Object.entries(columnOf).map(([field, column]) => `${column} AS ${field}`);

/** What a converted PDF can be read as. Relative addresses: a message has no request that could tell the origin. */
export const outputFormats = ['qmd', 'md', 'pdf'] as const;

const record = (row: PdfRow): PdfRecord => ({
  ...row,
  folder_id: row.folder_id ?? '',
  page_ranges: JSON.parse(row.page_ranges),
  ...(row.status === 'completed' && {
    output_formats: Object.fromEntries(outputFormats.map((format) => [format, `/v1/pdfs/${row.id}/${format}`])),
  }),
});

/** What an upload must say of its PDF: every field, except those named here, which change as it is read. */
type NewPdf = Omit<PdfRecord, 'status' | 'completed_pages' | 'output_formats'>;

export function addPdf(store: Store, userId: number, pdf: NewPdf, tempFileUuid: string | null): void {
  const fields = Object.keys(pdf) as (keyof NewPdf)[];
  store.run(
    `INSERT INTO pdfs (user_id, temp_file_uuid, status, ${fields.map((field) => columnOf[field])})
     VALUES (:userId, :tempFileUuid, 'split', ${fields.map((field) => `:${field}`)})`,
    { ...pdf, userId, tempFileUuid, folder_id: pdf.folder_id || null, page_ranges: JSON.stringify(pdf.page_ranges) },
  );
}

export function pdfFor(store: Store, userId: number, id: string): PdfRecord | undefined {
  const row = store.get<PdfRow>(`SELECT ${columns} FROM pdfs WHERE id = :id AND user_id = :userId AND status <> 'deleted'`, { id, userId });
  return row && record(row);
}

export function needPdf(store: Store, userId: number, id: string): PdfRecord {
  const pdf = pdfFor(store, userId, id);
  if (!pdf) throw new Refusal(404, 'unknown_pdf_id');
  return pdf;
}

export interface PdfsAsked {
  limit: number;
  /** "" is the root; all folders when left out. A search by name goes through those below, too. */
  folderId?: string;
  inputFile?: string;
  status?: string;
  /** In small letters. */
  nameContains?: string;
  /** Where the page before ended. */
  before?: string;
}

/** A page of the list, last modified first, and where the next one begins. PDFs that couldn't be read are listed only by their status. */
export function listPdfs(store: Store, userId: number, { limit, folderId, inputFile, status, nameContains, before = '' }: PdfsAsked) {
  const [time, afterId] = before.split('_');
  const rows = store.all<PdfRow>(
    `SELECT ${columns} FROM pdfs
     WHERE user_id = :userId
       AND (:folderId IS NULL OR ifnull(folder_id, '') = :folderId OR (:nameContains IS NOT NULL AND folder_id IN (${folderIdsFrom})))
       AND (:inputFile IS NULL OR input_file = :inputFile)
       AND (:nameContains IS NULL OR has_letters(input_file || '.pdf', :nameContains))
       AND status <> 'deleted' AND (status = :status OR (:status IS NULL AND status <> 'error'))
       AND (:time = '' OR (modified_at, id) < (:time, :afterId))
     ORDER BY modified_at DESC, id DESC LIMIT :most`,
    {
      userId,
      folderId: folderId ?? null,
      inputFile: inputFile ?? null,
      status: status ?? null,
      nameContains: nameContains ?? null,
      time,
      afterId: afterId ?? '',
      most: limit + 1,
    },
  );
  const pdfs = rows.slice(0, limit).map(record);
  const last = rows.length > limit ? pdfs.at(-1) : undefined;
  return { pdfs, next: last && `${last.modified_at}_${last.id}` };
}

/** Tells all browsers of the owner how a PDF stands. */
export function announcePdf(store: Store, announce: Announce, id: string): void {
  const owner = store.get<{ userId: number }>("SELECT user_id AS userId FROM pdfs WHERE id = :id AND status <> 'deleted'", { id });
  if (owner) announce(userChannels(owner.userId).pdfs, needPdf(store, owner.userId, id));
}
