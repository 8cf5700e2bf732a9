import type { Box } from '../formulas/geometry';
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

/** A place in points as one on the page image. */
export function regionOf({ left, right, top, bottom }: Box, { width, height }: Pick<ReadPage, 'width' | 'height'>): Region {
  const scale = pixelsPerPoint(width, height);
  const pixels = (points: number) => Math.round(points * scale);
  return { top_left_x: pixels(left), top_left_y: pixels(top), width: pixels(right - left), height: pixels(bottom - top) };
}

export function pageRecord({ lines, ...page }: ReadPage, image_id: string): PageRecord {
  const whole = regionOf({ left: 0, top: 0, right: page.width, bottom: page.height }, page);
  return {
    page: page.page,
    image_id,
    page_width: whole.width,
    page_height: whole.height,
    lines: lines.map(({ text, size, box }) => ({
      text,
      font_size: Math.round(size * pixelsPerPoint(page.width, page.height)),
      region: regionOf(box, page),
    })),
  };
}
