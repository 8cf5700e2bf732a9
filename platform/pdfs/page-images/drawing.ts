import { createCanvas } from '@napi-rs/canvas';
import type { PDFDocumentProxy } from 'pdfjs-dist/legacy/build/pdf.mjs';
import { answer } from '../../jobs/answer';
import { writeWhole } from '../../store/write-whole';
import { openPdf } from '../open-pdf';
import type { Region } from '../page-record';
import { pixelsPerPoint } from './page-size';

/** Asks for a page, or a part of it, as a JPEG file; without a page only how many there are. */
export type Drawing = { file: string; page?: number; part?: Region; to?: string };
export type Drawn = { pages: number } | { problem: 'invalid_pdf' | 'password_protected_pdf' | 'pdf_not_opened' };

const MOST_OPEN = 3;
const JPEG_QUALITY = 85;
const open = new Map<string, PDFDocumentProxy>();

/** People scroll: the next page is mostly one of the same PDF. */
async function keptOpen(file: string): Promise<PDFDocumentProxy> {
  const pdf = open.get(file) ?? (await openPdf(file));
  open.delete(file);
  open.set(file, pdf);
  for (const [oldest, closed] of [...open].slice(0, -MOST_OPEN)) {
    open.delete(oldest);
    await closed.destroy();
  }
  return pdf;
}

async function draw(pdf: PDFDocumentProxy, number: number, to: string, part?: Region): Promise<void> {
  const page = await pdf.getPage(number);
  const size = page.getViewport({ scale: 1 });
  const scale = pixelsPerPoint(size.width, size.height);
  const whole = { top_left_x: 0, top_left_y: 0, width: Math.round(size.width * scale), height: Math.round(size.height * scale) };
  const { top_left_x: left, top_left_y: top, width, height } = part ?? whole;
  const viewport = page.getViewport({ scale, offsetX: -left, offsetY: -top });
  const canvas = createCanvas(Math.min(width, whole.width), Math.min(height, whole.height));
  await page.render({ canvas: canvas as never, viewport, background: 'white' }).promise;
  page.cleanup();
  await writeWhole(to, await canvas.encode('jpeg', JPEG_QUALITY));
}

answer<Drawing, Drawn>(async ({ file, page, part, to }) => {
  if (page && to) {
    const pdf = await keptOpen(file);
    await draw(pdf, page, to, part);
    return { pages: pdf.numPages };
  }
  try {
    const pdf = await openPdf(file);
    const pages = pdf.numPages;
    await pdf.destroy();
    return { pages };
  } catch (error) {
    return { problem: (error as Error).name === 'PasswordException' ? 'password_protected_pdf' : 'invalid_pdf' };
  }
});
