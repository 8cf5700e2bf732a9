import { pixelsPerPoint } from './page-images/page-size';
import type { ReadPage } from './reading/read-pages';

/** A page as the application reads it. All lengths are pixels of the page image. */
export interface PageRecord {
  page: number;
  image_id: string;
  page_width: number;
  page_height: number;
  lines: LineRecord[];
}
export interface LineRecord {
  text: string;
  font_size: number;
  region: Region;
}
export interface Region {
  top_left_x: number;
  top_left_y: number;
  width: number;
  height: number;
}

/** The number is padded, so that the ids of all pages are of one length. */
export const imageId = (imagesId: string, page: number, allPages: number) =>
  `${imagesId}-${String(page).padStart(String(allPages).length, '0')}`;

export function pageRecord({ page, width, height, lines }: ReadPage, image_id: string): PageRecord {
  const scale = pixelsPerPoint(width, height);
  const pixels = (points: number) => Math.round(points * scale);
  return {
    page,
    image_id,
    page_width: pixels(width),
    page_height: pixels(height),
    lines: lines.map(({ text, size, box }) => ({
      text,
      font_size: pixels(size),
      region: {
        top_left_x: pixels(box.left),
        top_left_y: pixels(box.top),
        width: pixels(box.right - box.left),
        height: pixels(box.bottom - box.top),
      },
    })),
  };
}
