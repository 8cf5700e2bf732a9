import type { FastifyInstance, FastifyRequest } from 'fastify';
import { needFolder } from '../folders/rights';
import { fieldsOf, neededTextIn, textIn } from '../http/fields';
import { ownOrigin } from '../http/own-origin';
import { Refusal } from '../http/refusals';
import type { Delimiters, Reading } from '../recognition/requests';
import { addKivo, type KivoContext, renderedImage } from './creation';
import { delimitersIn } from './options';
import { storePicture } from './pictures';

const LARGEST_DATA_ADDRESS = 16 * 2 ** 20;
const LARGEST_FILE = 11 * 2 ** 20;

interface Capture {
  bytes: Buffer;
  folderId: string;
  delimiters: Delimiters;
}

function parsed(json: string): unknown {
  try {
    return JSON.parse(json);
  } catch {
    throw new Refusal(400, 'invalid_json');
  }
}

const unread: Reading = { text: '', latex: '', confidence: 0 };

/** The picture in a form, and where it belongs. */
async function captureIn(request: FastifyRequest): Promise<Capture> {
  const capture: Partial<Capture> = {};
  for await (const part of request.parts({ limits: { fileSize: LARGEST_FILE, files: 1 } })) {
    if (part.type === 'file') {
      capture.bytes = await part.toBuffer();
      if (part.file.truncated) throw new Refusal(413, 'invalid_request_body');
    } else if (part.fieldname === 'folder_id') capture.folderId = String(part.value);
    else if (part.fieldname === 'options_json') capture.delimiters = delimitersIn(parsed(String(part.value)));
  }
  const { bytes, folderId = '', delimiters = delimitersIn({}) } = capture;
  if (!bytes) throw new Refusal(400, 'invalid_multipart');
  return { bytes, folderId, delimiters };
}

/** Pictures that become kivos. */
export function captureRoutes(http: FastifyInstance, context: KivoContext) {
  const { store, recognition } = context;

  async function capture(request: FastifyRequest, { bytes, folderId, delimiters }: Capture) {
    const asker = { userId: request.user.userId, origin: ownOrigin(request) };
    if (folderId) needFolder(store, asker.userId, folderId);
    const picture = await recognition.ask('take', bytes);
    if (!picture) throw new Refusal(400, 'invalid_image_format');
    const original = await storePicture(store.folder, picture);
    // Whatever goes wrong with the reading, the picture itself is a kivo.
    const reading = await recognition.ask('read', picture.fullsize.bytes, delimiters).catch(() => unread);
    const rendered = reading.text ? await renderedImage(context, reading) : undefined;
    return addKivo(context, asker, { ...reading, images: { original, rendered }, folderId });
  }

  http.post('/v1/kivos', { bodyLimit: LARGEST_DATA_ADDRESS }, (request) => {
    const src = neededTextIn(request.body, 'src', 'invalid_image_format');
    // An address elsewhere is never fetched.
    const [start, data] = src.split(',', 2);
    if (!/^data:.*;base64$/.test(start) || !data) throw new Refusal(400, 'invalid_image_format');
    const folderId = textIn(fieldsOf(request.body), 'folder_id') ?? '';
    return capture(request, { bytes: Buffer.from(data, 'base64'), folderId, delimiters: delimitersIn(request.body) });
  });
  http.post('/v1/kivos-multipart', async (request) => capture(request, await captureIn(request)));
}
