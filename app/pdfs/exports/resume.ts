import { trimPdfExtension } from '../../core/files/file-names';
import type { QuenloFile } from '../../core/files/quenlo-file';
import { ConversionSourceType, ExportFormat, getConversionFormats } from '../../core/settings/export-formats';
import type { RootStore } from '../../root/root-store';
import { type StoredConversion, takeStoredConversions } from './stored-conversions';

type Resume = (root: RootStore, pdf: QuenloFile, stored: StoredConversion) => unknown;
const nameOf = ({ title }: QuenloFile) => trimPdfExtension(title);

const pdfExports: Record<ExportFormat, Resume | undefined> = {
  [ExportFormat.pdf]: ({ conversions, filesExports }, pdf, { converted }) =>
    converted ? conversions.pdfExportToPDFHtmlByPdfUuid(pdf.id, nameOf(pdf)) : filesExports.downloadPdf(pdf),
  [ExportFormat.md]: ({ conversions }, pdf) => conversions.pdfExportToMarkdownByPdfUuid(pdf.id, nameOf(pdf)),
  [ExportFormat.qmd]: ({ filesExports }, pdf) => filesExports.pdfExportToQuenloMarkdown(pdf),
  [ExportFormat.docx]: ({ conversions }, pdf) => conversions.pdfExportToDocxByPdfUuid(pdf.id, nameOf(pdf)),
  [ExportFormat.tex_zip]: ({ conversions }, pdf, { toOverleaf }) =>
    conversions.pdfExportToZippedLatexByPdfUuid(pdf.id, nameOf(pdf), toOverleaf),
  [ExportFormat.html]: ({ filesExports }, pdf) => filesExports.pdfExportToHtml(pdf),
  [ExportFormat.latex_pdf]: ({ conversions }, pdf) => conversions.pdfExportToPDFLatexByPdfUuid(pdf.id, nameOf(pdf)),
  // No PDF is offered in these.
  [ExportFormat.png]: undefined,
  [ExportFormat.none]: undefined,
};

/** Starts the export of a PDF again, by the format that a notice or a stored record names. */
export async function exportPdfAgain(root: RootStore, stored: StoredConversion): Promise<void> {
  const pdf = await root.pdfs.findPdf(stored.id);
  if (pdf) await pdfExports[stored.format]?.(root, pdf, stored);
}

/** Takes up what a reload of the page has interrupted. A document's text may have changed: its user says whether to go on. */
export async function resumeStoredConversions(root: RootStore): Promise<void> {
  const { conversions, errors } = root;
  for (const stored of Object.values(takeStoredConversions())) {
    const { id, format, toOverleaf, originalFileType } = stored;
    if (originalFileType === ConversionSourceType.pdf) exportPdfAgain(root, stored).catch(errors.errorMessage);
    else if (getConversionFormats(format)) conversions.createPendingConversion(stored);
    else void conversions.docExportToFormat(id, format, toOverleaf);
  }
}
