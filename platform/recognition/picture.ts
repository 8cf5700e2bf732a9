import type { Canvas } from '@napi-rs/canvas';
import { createCanvas } from '@napi-rs/canvas';
import type { PictureFormat } from './picture-header';

export interface PictureFile {
  bytes: Uint8Array;
  format: PictureFormat;
  width: number;
  height: number;
}
/** A picture and its small copy for lists. */
export interface Picture {
  fullsize: PictureFile;
  thumbnail: PictureFile;
}

const LONGEST_SIDE = 384;
const QUALITY = 92;

async function fileOf(canvas: Canvas, format: PictureFile['format']): Promise<PictureFile> {
  const bytes = await (format === 'png' ? canvas.encode('png') : canvas.encode('jpeg', QUALITY));
  return { bytes, format, width: canvas.width, height: canvas.height };
}

export async function pictureOf(canvas: Canvas, format: PictureFile['format'] = 'png'): Promise<Picture> {
  const fullsize = await fileOf(canvas, format);
  const scale = LONGEST_SIDE / Math.max(canvas.width, canvas.height);
  if (scale >= 1) return { fullsize, thumbnail: fullsize };
  const small = createCanvas(Math.max(1, Math.floor(canvas.width * scale)), Math.max(1, Math.floor(canvas.height * scale)));
  const pen = small.getContext('2d');
  pen.imageSmoothingQuality = 'high';
  pen.drawImage(canvas, 0, 0, small.width, small.height);
  return { fullsize, thumbnail: await fileOf(small, format) };
}
