// @vitest-environment jsdom
import { expect, test, vi } from 'vitest';
import { MAX_PDF_SIZE } from '../../../core/constants';
import { EquationNumbering } from '../../../core/settings/numbering';
import { testRoot } from '../../../root/test-root';

const file = (name: string, size = 9) => Object.defineProperty(new File([], name, { type: 'application/pdf' }), 'size', { value: size });
const choose = async (...batches: File[][]) => {
  const { root, server } = testRoot({ userName: 'ann' });
  root.pdfs.pdfsList = [root.pdfs.getPdfAsQuenloFile({ id: 'a', input_file: 'listed.pdf', status: 'completed' })];
  server.on('GET /v1/pdfs', ({ path }: { path: string }) => ({ pdfs: path.includes('input_file=old.pdf') ? [{ id: 'old' }] : [] }));
  for (const batch of batches) await root.pdfs.pdfsUploadHandler(batch);
  const rows = () => root.modal.pdfsUploadList;
  return { root, server, rows, ids: () => rows().map(({ fileUniqueUUID }) => fileUniqueUUID) };
};

test('a row warns of a name that is there already, in the library or in a row above it, also when that row goes', async () => {
  const { root, rows, ids } = await choose([file('one.pdf'), file('listed.pdf'), file('old.pdf')], [file('one.pdf')], [file('one.pdf')]);
  expect(rows().map(({ existingPdf }) => existingPdf?.id)).toEqual([undefined, 'a', 'old', undefined, undefined]);
  const above = () => rows().map(({ existingPdfToUpload }) => existingPdfToUpload && ids().indexOf(existingPdfToUpload.fileUniqueUUID));
  expect(above()).toEqual([undefined, undefined, undefined, 0, 0]);
  root.pdfUpload.removePdfFromUploadList(ids()[0]);
  expect(above()).toEqual([undefined, undefined, undefined, 2]);
});

test('nothing is uploaded while a name or a range is wrong; a file that is too large alone is refused', async () => {
  const { root, server, ids } = await choose([file('one.pdf'), file('large.pdf', MAX_PDF_SIZE + 1)]);
  const { pdfUpload, modal, pdfs } = root;
  expect(pdfUpload.hasInputError).toBe(false);
  pdfUpload.updateSelectedPdfFileName(ids()[0], ' ', false);
  expect(pdfUpload.hasInputError).toBe(true);
  const values = { sectionNumbering: 'auto_number_sections', equationNumbering: EquationNumbering.remove_equation_numbering } as const;
  pdfUpload.confirmSelectedPdfChanges(ids()[0], { fileName: ' My one.PDF ', pageRanges: '１ー３、 -1', ...values });
  expect(modal.pdfsUploadList[0].options).toMatchObject({ fileNameWithoutExtension: 'My one', extension: '.PDF' });

  server.on('POST /v1/pdfs', { pdf: { id: 'new', input_file: 'My one.PDF', status: 'loaded' } });
  root.uiStore.onUploadPdfs();
  await vi.waitFor(() => expect(pdfs.createdPdfs).toHaveLength(1));
  const forms = server.sent('POST /v1/pdfs').map(({ body }) => body as FormData);
  expect(forms.map((form) => JSON.parse(form.get('options_json') as string))).toMatchObject([
    {
      filename: 'My one.PDF',
      page_ranges: '1-3, -1',
      math_inline_delimiters: ['$', '$'],
      auto_number_sections: true,
      include_equation_tags: false,
    },
  ]);
  expect([modal.isPdfUploadOpen, modal.pdfsUploadList]).toEqual([false, []]);
  const notices = root.fileUploadNotification.notificationData.map(({ uploadingFileName, isUploading, quenloFileId }) => [
    uploadingFileName,
    isUploading,
    quenloFileId,
  ]);
  expect(notices).toEqual([
    ['large.pdf', false, undefined],
    ['My one.PDF', false, 'new'],
  ]);
});
