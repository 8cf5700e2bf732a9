import { PDF_COMPLETED_NOTICE_DELAY_MS } from '../../core/constants';
import { statusOf } from '../../core/errors/failure';
import type { PdfRecord } from '../../core/files/records';
import { type ChannelMessage, parseMessage } from '../../documents/realtime/channel-message';
import type { RootStore } from '../../root/root-store';

/** Another page, or the conversion, has changed a PDF. */
export function handlePdfMessage(root: RootStore, message: ChannelMessage): void {
  const { errors, pdfs } = root;
  errors.clearError();
  const record = parseMessage<PdfRecord>(message);
  if (!record?.id) return;
  try {
    if (record.deleted) pdfs.deletePdfFromList(record.id);
    else take(root, record);
  } catch (error) {
    // Nobody has asked for anything: the page must not lock.
    errors.errorMessage(error);
  }
}

function take(root: RootStore, record: PdfRecord): void {
  const { pdfs } = root;
  const pdf = pdfs.findPdfById(record.id);
  if (!pdf) {
    // What others upload shows once there is something to read.
    const isOwn = pdfs.isFindPdfInCreatedPdfsById(record.id);
    if (isOwn || record.status === 'completed' || record.status === 'split') pdfs.addPdfIntoList(pdfs.getPdfAsQuenloFile(record));
    return;
  }
  const wasCompleted = pdf.pdfIsCompleted;
  pdf.updateData(record);
  const isReady = pdf.pdfIsCompleted && !wasCompleted;
  if (isReady && pdf.pdfHasOutputFormatQMD && pdfs.isFindPdfInCreatedPdfsById(pdf.id)) announce(root, record.id);
  updateOpenPdf(root, record, isReady);
}

/** Lets the progress reach its end first, then offers what can be done with the converted PDF. */
function announce({ pdfs }: RootStore, id: string): void {
  pdfs.findPdfById(id)?.updateData({ show_conversion_progress: true });
  setTimeout(() => {
    const pdf = pdfs.findPdfById(id);
    pdf?.updateData({ show_conversion_progress: false });
    if (pdf) pdfs.addPdfIntoNotificationPdfs(pdf);
  }, PDF_COMPLETED_NOTICE_DELAY_MS);
}

function updateOpenPdf({ uiStore, pdfViewByImages }: RootStore, record: PdfRecord, isReady: boolean): void {
  const open = uiStore.currentFile;
  if (!open?.isPdf || open.id !== record.id) return;
  open.updateData(record);
  uiStore.screen.title = open.title;
  // Whoever reads must not be moved by each later change, such as a new name.
  if (isReady || (open.pdfIsCompleted && !pdfViewByImages.hasAllPages(record.id))) void pdfViewByImages.loadPages(record.id);
  else if (open.isPdfPreloadEnabled && open.pdfData) void pdfViewByImages.preLoadPages(open.pdfData);
}

/** After the connection was lost, messages may be missing. */
export async function updateUnfinishedPdfs(root: RootStore): Promise<void> {
  const { apiPdfs, errors, pdfs } = root;
  const unfinished = pdfs.pdfsList.filter((pdf) => pdf.pdfIsLoaded || pdf.pdfIsSplitted);
  for (const { id } of unfinished) {
    try {
      take(root, (await apiPdfs.getPdf(id)).pdf);
    } catch (error) {
      if (statusOf(error) === 404) pdfs.deletePdfFromList(id);
      else errors.errorMessage(error);
    }
  }
}
