import { thumbnailSize } from '../core/constants';
import type { KivoRecord } from '../core/files/records';

/** The chosen file as the picture of its kivo, before the server has one. Browsers turn photos upright by themselves. */
export async function localImages(file?: File | null): Promise<KivoRecord['original_local'] | null> {
  if (!file) return null;
  const url = URL.createObjectURL(file);
  const picture = new Image();
  picture.src = url;
  try {
    await picture.decode();
  } catch (error) {
    console.log('[generateOriginalLocalImages]=>err=>', error);
    URL.revokeObjectURL(url);
    return null;
  }
  const { naturalHeight: height, naturalWidth: width } = picture;
  return { fullsize: { url, filesize: file.size, height, width }, thumbnail: thumbnailSize(height, width) };
}

/** The browser keeps the file as long as its address may be asked for. */
export function releaseLocalImage(kivo: KivoRecord): void {
  if (kivo.original_local?.fullsize.url) URL.revokeObjectURL(kivo.original_local.fullsize.url);
  kivo.original_local = undefined;
}
