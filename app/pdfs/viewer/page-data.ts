import { PDF_CDN_BASE_URL } from '../../core/config';
import type { Region } from '../../core/constants';

/** A line as it was read, in the pixels of the page's image. */
export interface PdfLineRecord {
  text: string;
  region: Region;
  font_size?: number;
}

export interface PdfPageRecord {
  /** Of the uploaded file: parts of it may have been left out. */
  page: number;
  image_id: string;
  page_width: number;
  page_height: number;
  /** Missing while the PDF is still being read. */
  lines?: PdfLineRecord[];
}

export const isFullList = (pages: readonly PdfPageRecord[] | undefined): boolean => !!pages?.[0]?.lines;
export const pageImageAddress = (imageId: string) => `${PDF_CDN_BASE_URL}${imageId}.jpg`;

export function loadImageSize(address: string): Promise<{ width: number; height: number }> {
  return new Promise((done, failed) => {
    const image = new Image();
    image.onload = () => done({ width: image.naturalWidth, height: image.naturalHeight });
    image.onerror = () => failed(new Error(`Failed to load image by url ${address}`));
    image.src = address;
  });
}

/** The pages of a PDF that is still being read. All count as large as the first one. */
export async function buildPreloadPageList(
  ocrPdfId: string,
  pageCount: number,
  ranges: readonly [number, number][] = [],
  sizeOf = loadImageSize,
): Promise<PdfPageRecord[]> {
  const digits = String(pageCount).length;
  const sorted = ranges.length ? [...ranges].sort(([a], [b]) => a - b) : [[1, pageCount]];
  const numbers = sorted.flatMap(([first, last]) => Array.from({ length: last - first + 1 }, (_, index) => first + index));
  const ids = [...new Set(numbers)].map((number) => `${ocrPdfId}-${String(number).padStart(digits, '0')}`);
  let size = { width: 0, height: 0 };
  for (const id of ids) {
    size = await sizeOf(pageImageAddress(id));
    if (size.width && size.height) break;
  }
  return ids.map((image_id, index) => ({ image_id, page: index + 1, page_width: size.width, page_height: size.height }));
}
