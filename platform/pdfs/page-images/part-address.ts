import { join } from 'node:path';
import type { Region } from '../page-record';

/** Where a browser finds a part of a page as a picture: the figures of a converted text. */
export const partAddress = (imageId: string, { top_left_x, top_left_y, width, height }: Region) =>
  `/v1/pdf-images/${imageId}.jpg?part=${[top_left_x, top_left_y, width, height].join('-')}`;

export interface ImageName {
  imagesId: string;
  page: number;
  part?: Region;
}

const address = /\/v1\/pdf-images\/([\da-f]+)-(\d{1,5})\.jpg(?:\?part=(\d{1,5})-(\d{1,5})-([1-9]\d{0,4})-([1-9]\d{0,4}))?(?![\d-])/;

/** What the address of a page image names, or of a part of it. */
export function imageAt(url: string): ImageName | undefined {
  const [, imagesId, page, ...places] = address.exec(url) ?? [];
  if (!imagesId) return undefined;
  const [top_left_x, top_left_y, width, height] = places.map(Number);
  return { imagesId, page: Number(page), part: width ? { top_left_x, top_left_y, width, height } : undefined };
}

export const allImages = (data: string) => join(data, 'pdf-images');
export const imagesIn = (data: string, imagesId: string) => join(allImages(data), imagesId);

/** The file of an image in the data folder. It is there once somebody has asked for the image. */
export const imageFile = (data: string, { imagesId, page, part }: ImageName) =>
  join(imagesIn(data, imagesId), `${[page, ...Object.values(part ?? {})].join('-')}.jpg`);

/** The figures that a text shows, in its order, and where their addresses stand. Each is found when it is asked for: there can be 100,000. */
export function* figuresIn(text: string): Generator<{ image: ImageName; start: number; end: number }> {
  for (const { 0: found, index } of text.matchAll(new RegExp(address, 'g'))) {
    const image = imageAt(found);
    if (image) yield { image, start: index, end: index + found.length };
  }
}
