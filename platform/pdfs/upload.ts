import { randomBytes, randomUUID } from 'node:crypto';
import { createWriteStream, mkdirSync, renameSync } from 'node:fs';
import { rm } from 'node:fs/promises';
import { pipeline } from 'node:stream/promises';
import type { FastifyRequest } from 'fastify';
import type { Context } from '../context';
import { needFolder } from '../folders/rights';
import { flagIn, pairIn, parsed, textIn } from '../http/fields';
import { partsOf } from '../http/forms';
import { Refusal } from '../http/refusals';
import { originalIn, pdfFolder } from './files';
import type { Drawn } from './page-images/drawing';
import { countOf, resolvePageRanges } from './page-ranges';
import { READ_PDF } from './read-job';
import type { TextStyle } from './reading/child';
import { addPdf, announcePdf, needPdf, type PdfRecord } from './records';
import { LARGEST_PDF, tempFile } from './temp-files';

const MOST_PAGES = 5000;
const LONGEST_NAME = 255;

interface Form {
  /** Where the bytes lie. */
  file: string;
  name: string;
  options: unknown;
  /** Set when they came in slices before. */
  tempFileUuid?: string;
}

/** Reads the form as it arrives; files can be larger than the memory. */
async function readForm(request: FastifyRequest, data: string): Promise<Form> {
  const { userId } = request.user;
  const form: Partial<Form> = {};
  const fields: Record<string, string> = {};
  const own = tempFile(data, userId, randomUUID());
  try {
    for await (const part of partsOf(request, { fileSize: LARGEST_PDF, files: 1 })) {
      if (part.type === 'field') {
        fields[part.fieldname] = String(part.value);
        continue;
      }
      await pipeline(part.file, createWriteStream(own));
      if (part.file.truncated) throw new Refusal(413, 'invalid_request_body');
      form.file = own;
      form.name = part.filename;
    }
    const { temp_file_uuid: tempFileUuid, options_json = '{}' } = fields;
    const file = form.file ?? (tempFileUuid ? tempFile(data, userId, tempFileUuid) : undefined);
    if (!file) throw new Refusal(400, 'invalid_multipart');
    const options = parsed(options_json);
    const name = nameOf(textIn(options, 'filename') || form.name || 'document.pdf');
    return { file, name, options, tempFileUuid: form.file ? undefined : tempFileUuid };
  } catch (error) {
    await rm(own, { force: true });
    throw error;
  }
}

export const nameOf = (text: string) => text.toWellFormed().slice(0, LONGEST_NAME);

const textStyle = (options: unknown): TextStyle => ({
  inline: pairIn(options, 'math_inline_delimiters', ['$', '$']),
  display: pairIn(options, 'math_display_delimiters', ['$$\n', '\n$$']),
  sections: flagIn(options, 'auto_number_sections') ? 'auto' : flagIn(options, 'remove_section_numbering') ? 'remove' : 'preserve',
  tags: flagIn(options, 'include_equation_tags') ?? false,
});

/** Makes a PDF of an uploaded file, and lets it be read. The same file sent again gives the same PDF. */
export async function uploadedPdf(
  { store, change, jobs }: Context,
  request: FastifyRequest,
  check: (file: string, user: number) => Promise<Drawn>,
): Promise<{ pdf: PdfRecord; direct: boolean }> {
  const { userId } = request.user;
  const { file, name, options, tempFileUuid } = await readForm(request, store.folder);
  const known = () => {
    const found = store.get<{ id: string }>('SELECT id FROM pdfs WHERE temp_file_uuid = :uuid AND user_id = :userId', {
      uuid: tempFileUuid ?? null,
      userId,
    });
    return found && { pdf: needPdf(store, userId, found.id), direct: false };
  };
  const before = known();
  if (before) return before;

  try {
    const checked = await check(file, userId);
    // The same request can have come twice.
    const meanwhile = known();
    if (meanwhile) return meanwhile;
    if ('problem' in checked) throw new Refusal(400, checked.problem);
    const ranges = resolvePageRanges(textIn(options, 'page_ranges') ?? '', checked.pages);
    const pages = countOf(ranges);
    if (pages > MOST_PAGES) throw new Refusal(400, 'invalid_page_ranges');
    const folderId = textIn(options, 'folder_id') ?? '';
    const style = textStyle(options);
    const id = randomUUID();
    const now = new Date().toISOString();
    const pdf = change((announce) => {
      if (folderId) needFolder(store, userId, folderId);
      mkdirSync(pdfFolder(store.folder, id), { recursive: true });
      renameSync(file, originalIn(pdfFolder(store.folder, id)));
      addPdf(
        store,
        userId,
        {
          id,
          folder_id: folderId,
          input_file: name,
          ocr_pdf_id: randomBytes(18).toString('hex'),
          num_pages_pdf: checked.pages,
          page_ranges: ranges,
          total_pages: pages,
          created_at: now,
          modified_at: now,
        },
        tempFileUuid ?? null,
      );
      jobs.add(READ_PDF, id, style, userId);
      announcePdf(store, announce, id);
      return needPdf(store, userId, id);
    });
    return { pdf, direct: !tempFileUuid };
  } finally {
    await rm(file, { force: true });
  }
}
