import { mkdir, readdir, readFile } from 'node:fs/promises';
import type { FastifyInstance } from 'fastify';
import type { Context } from '../../context';
import { Refusal } from '../../http/refusals';
import type { Store } from '../../store/store';
import { originalIn, pdfFolder } from '../files';
import { pdfChild } from '../pdf-child';
import type { Drawing, Drawn } from './drawing';
import { type ImageName, imageAt, imageFile, imagesIn } from './part-address';

const LONGEST_DRAWING = 30_000;
/** Of one PDF. Each is stored: whoever sees one figure must not fill the disk by asking for other places of the page. */
const MOST_PARTS = 5000;
/** Files can be of a gigabyte. */
const LONGEST_CHECK = 120_000;
const child = (longest: number) =>
  pdfChild<Drawing, Drawn>(new URL('./drawing.ts', import.meta.url), { memory: 2048, longest, idle: 60_000 });

export type DrawImage = (image: ImageName) => Promise<Buffer | undefined>;

/** Gives page images, and draws those that nobody has asked for before. There is none of a PDF or page that doesn't exist. */
export function imageDrawer(http: FastifyInstance, store: Store): DrawImage {
  const drawer = child(LONGEST_DRAWING);
  http.addHook('onClose', async () => drawer.close());
  const running = new Map<string, Promise<unknown>>();
  const pdfOf = ({ imagesId, page }: ImageName) =>
    store.get<{ id: string }>('SELECT id FROM pdfs WHERE images_id = :imagesId AND :page BETWEEN 1 AND num_pages', { imagesId, page });

  return async (image) => {
    const to = imageFile(store.folder, image);
    const drawn = await readFile(to).catch(() => undefined);
    const pdf = drawn ? undefined : pdfOf(image);
    if (!pdf) return drawn;
    const { page, part, imagesId } = image;
    const draw = async () => {
      const folder = imagesIn(store.folder, imagesId);
      await mkdir(folder, { recursive: true });
      if (part && (await readdir(folder)).filter((name) => name.includes('-')).length >= MOST_PARTS)
        throw new Refusal(404, 'unknown_pdf_id');
      return drawer.ask({ file: originalIn(pdfFolder(store.folder, pdf.id)), page, part, to });
    };
    const drawing = running.get(to) ?? draw().finally(() => running.delete(to));
    running.set(to, drawing);
    try {
      await drawing;
      return await readFile(to);
    } catch (error) {
      // Deleted in the meantime.
      if (!pdfOf(image)) return undefined;
      throw error;
    }
  };
}

/** A browser loads page images without a token, by names that nobody can guess. */
export function pageImages(http: FastifyInstance, { pageImage }: Context) {
  http.get('/v1/pdf-images/:name', async ({ url }, reply) => {
    const name = imageAt(url);
    const image = name && (await pageImage(name));
    if (!image) throw new Refusal(404, 'unknown_pdf_id');
    return reply
      .headers({ 'Cache-Control': 'private, max-age=31536000, immutable', 'X-Content-Type-Options': 'nosniff' })
      .type('image/jpeg')
      .send(image);
  });
}

/** Opens uploaded files apart from the images, so that no reader waits for the check of a large file. */
export function pdfChecks(http: FastifyInstance, { store }: Context) {
  const checker = child(LONGEST_CHECK);
  http.addHook('onClose', async () => checker.close());
  return {
    check: (file: string): Promise<Drawn> => checker.ask({ file }).catch(() => ({ problem: 'invalid_pdf' })),
    /** Whoever uploads a PDF mostly opens it next. When this fails, the images are drawn as all others are. */
    async drawAhead(id: string, imagesId: string, pages: readonly number[]): Promise<void> {
      await mkdir(imagesIn(store.folder, imagesId), { recursive: true }).catch(() => {});
      const file = originalIn(pdfFolder(store.folder, id));
      for (const page of pages) await checker.ask({ file, page, to: imageFile(store.folder, { imagesId, page }) }).catch(() => {});
    },
  };
}
