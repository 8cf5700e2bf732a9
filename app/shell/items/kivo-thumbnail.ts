import { KIVO_THUMB_DEFAULT_WIDTH, KIVO_THUMB_MIN_HEIGHT } from '../../core/constants';
import type { KivoRecord } from '../../core/files/records';

/** Of the gallery's rows, in px: what lies round the picture. */
const MARGINS = 32;
const BORDERS = 2;

/** The picture of a kivo in a list; nothing while there is none, and its typeset text stands in. */
export function kivoThumbnail({ status, images, original_local }: KivoRecord): string | undefined {
  const local = status === 'pending' ? original_local?.fullsize.url : undefined;
  return local || images?.original?.thumbnail.url || images?.rendered?.thumbnail.url || undefined;
}

export function thumbnailBox({ images, original_local }: KivoRecord): { width: number; height: number } {
  const sizes = [images?.original?.thumbnail, images?.rendered?.thumbnail, original_local?.thumbnail, original_local?.fullsize];
  return {
    width: sizes.find((size) => size?.width)?.width ?? KIVO_THUMB_DEFAULT_WIDTH,
    height: sizes.find((size) => size?.height)?.height ?? KIVO_THUMB_MIN_HEIGHT,
  };
}

/** Pictures are made smaller to fit, never larger. */
export function kivoRowHeight(kivo: KivoRecord, listWidth: number): number {
  const { width, height } = thumbnailBox(kivo);
  const available = listWidth - MARGINS - BORDERS;
  const shown = available > width ? height : Math.min((available * height) / width, height);
  return Math.max(shown, KIVO_THUMB_MIN_HEIGHT) + MARGINS + BORDERS;
}
