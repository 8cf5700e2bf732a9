import type { Region } from '../page-record';

/** Where a browser finds a part of a page as a picture: the figures of a converted text. */
export const partAddress = (imageId: string, { top_left_x, top_left_y, width, height }: Region) =>
  `/v1/pdf-images/${imageId}.jpg?part=${[top_left_x, top_left_y, width, height].join('-')}`;

export function partIn(text: string | undefined): Region | undefined {
  const [, ...places] = /^(\d{1,5})-(\d{1,5})-(\d{1,5})-(\d{1,5})$/.exec(text ?? '') ?? [];
  const [top_left_x, top_left_y, width, height] = places.map(Number);
  return width && height ? { top_left_x, top_left_y, width, height } : undefined;
}
