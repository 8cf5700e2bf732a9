// @vitest-environment jsdom
import { afterEach, expect, test, vi } from 'vitest';
import type { PdfRecord } from '../../core/files/records';
import { testRoot } from '../../root/test-root';

/** A page that lists `listed`, of which `own` were uploaded here. */
function openPage({ listed = [] as Partial<PdfRecord>[], own = [] as string[] } = {}) {
  const { root, server } = testRoot({ userName: 'ann' });
  const { pdfs, pdfViewByImages: view } = root;
  const pdf = (record: Partial<PdfRecord>) => pdfs.getPdfAsQuenloFile({ input_file: `${record.id}.pdf`, ...record } as PdfRecord);
  pdfs.pdfsList = listed.map(pdf);
  for (const id of own) pdfs.addPdfIntoCreatedPdfs(pdf({ id }));
  const loaded: string[] = [];
  vi.spyOn(view, 'loadPages').mockImplementation(async (id) => void loaded.push(`text of ${id}`));
  vi.spyOn(view, 'preLoadPages').mockImplementation(async ({ id }) => void loaded.push(`images of ${id}`));
  const message = (record: object | string) =>
    pdfs.handlePdfMessage({ channel: '', text: typeof record === 'string' ? record : JSON.stringify(record) });
  const shown = () => pdfs.pdfsList.map(({ title, pdfData }) => `${title} ${pdfData?.status}`).join(', ');
  return { root, server, pdfs, message, shown, loaded };
}
afterEach(() => void vi.useRealTimers());

const split: Partial<PdfRecord> = { id: 'a', status: 'split' };
test.each`
  message                                                   | shows
  ${{ id: 'b', input_file: 'b.pdf', status: 'loaded' }}     | ${'a.pdf split'}
  ${{ id: 'b', input_file: 'b.pdf', status: 'split' }}      | ${'b.pdf split, a.pdf split'}
  ${{ id: 'own', input_file: 'own.pdf', status: 'loaded' }} | ${'own.pdf loaded, a.pdf split'}
  ${{ id: 'b', input_file: 'b.pdf', status: 'error' }}      | ${'a.pdf split'}
  ${{ id: 'a', status: 'error' }}                           | ${'a.pdf error'}
  ${{ id: 'a', input_file: 'new.pdf' }}                     | ${'new.pdf split'}
  ${{ id: 'a', deleted: true }}                             | ${''}
  ${'{"id":'}                                               | ${'a.pdf split'}
`('after $message the list shows "$shows"', ({ message, shows }) => {
  const page = openPage({ listed: [split], own: ['own'] });
  page.message(message);
  expect(page.shown()).toBe(shows);
});

test('whichever comes first, the message or the reply, an upload has one row; and a failed one takes only its own away', () => {
  const { pdfs, message, shown } = openPage();
  const placeholder = pdfs.addUploadingPdfIntoList('Caf\u00e9.pdf');
  const other = pdfs.addUploadingPdfIntoList('other.pdf');
  const record = { id: 'a', input_file: 'Cafe\u0301.pdf', status: 'split' } as const;
  message(record);
  pdfs.addPdfIntoList(pdfs.getPdfAsQuenloFile(record));
  pdfs.removePlaceholder(placeholder);
  expect(shown().normalize('NFC')).toBe('other.pdf uploading, Caf\u00e9.pdf split');
  pdfs.removePlaceholder(other);
  expect(pdfs.pdfsList.map(({ id }) => id)).toEqual(['a']);
});

test('the end of a conversion is announced once, and moves a reader only then', () => {
  vi.useFakeTimers();
  const { root, pdfs, message, loaded } = openPage({ listed: [{ ...split, ocr_pdf_id: 'i' }], own: ['a'] });
  root.uiStore.currentData.setCurrentFile(pdfs.pdfsList[0]);
  message({ id: 'a', completed_pages: 1 });
  const completed = { id: 'a', status: 'completed', output_formats: { qmd: '/qmd' } };
  message(completed);
  expect(pdfs.pdfsList[0].pdfIsShowConversionProgress).toBe(true);
  vi.advanceTimersByTime(1000);
  expect([pdfs.pdfsList[0].pdfIsShowConversionProgress, pdfs.showNotificationPdfs.length]).toEqual([false, 1]);
  pdfs.closeNotificationPdf('a');
  root.pdfViewByImages.pagesLinesMap.set('a', [{ page: 1, image_id: 'i-1', page_width: 1, page_height: 1, lines: [] }]);
  message({ ...completed, input_file: 'new.pdf' });
  vi.advanceTimersByTime(1000);
  expect([pdfs.showNotificationPdfs, loaded, root.uiStore.screen.title]).toEqual([[], ['images of a', 'text of a'], 'new.pdf']);
});
