import { readFile } from 'node:fs/promises';
import { figuresIn, imageAt, imageFile } from '../../pdfs/page-images/part-address';
import { pictureFile } from '../../store/picture-files';
import type { OwnPictures } from './pictures';

export const ownPicturesIn =
  (data: string): OwnPictures =>
  async (address) => {
    const figure = imageAt(address);
    const file = figure ? imageFile(data, figure) : pictureFile(data, address);
    return file ? readFile(file).catch(() => undefined) : undefined;
  };

/** A text with the figures of its PDF inside, piece by piece: their addresses lead nowhere outside the application. */
export async function* withFigures(text: string, data: string): AsyncGenerator<string> {
  let done = 0;
  for (const { image, start, end } of figuresIn(text)) {
    const file = await readFile(imageFile(data, image)).catch(() => undefined);
    if (!file) continue;
    yield `${text.slice(done, start)}data:image/jpeg;base64,${file.toString('base64')}`;
    done = end;
  }
  yield text.slice(done);
}
