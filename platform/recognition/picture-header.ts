/** The kinds of pictures that are taken from outside, by the endings of their files. */
export const pictureTypes = { png: 'image/png', jpg: 'image/jpeg' } as const;
export type PictureFormat = keyof typeof pictureTypes;

/** Larger ones would fill the memory once they are decoded, however small their files are. */
export const MOST_PIXELS = 40_000_000;

export interface PictureHeader {
  format: PictureFormat;
  width: number;
  height: number;
}

/** What a picture is, its first bytes say, not its sender. They tell its size before anybody decodes it. */
export function pictureHeader(file: Buffer): PictureHeader | undefined {
  if (file.toString('latin1', 0, 16).startsWith('\x89PNG\r\n\x1a\n') && file.length > 24)
    return { format: 'png', width: file.readUInt32BE(16), height: file.readUInt32BE(20) };
  if (file.toString('hex', 0, 3) !== 'ffd8ff') return undefined;
  // Part by part, until the one that begins the picture itself.
  for (let at = 2; at + 9 < file.length && file[at] === 0xff; at += 2 + file.readUInt16BE(at + 2)) {
    const isFrame = file[at + 1] >= 0xc0 && file[at + 1] <= 0xcf && ![0xc4, 0xc8, 0xcc].includes(file[at + 1]);
    if (isFrame) return { format: 'jpg', width: file.readUInt16BE(at + 7), height: file.readUInt16BE(at + 5) };
  }
  return undefined;
}
