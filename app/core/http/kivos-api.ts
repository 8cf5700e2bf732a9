import type { KivoRecord } from '../files/records';
import type { RecognitionOptions } from '../hosts/recognition-options';
import { Endpoints, intoFolder, MULTIPART, path, repeated } from './endpoints';
import { noticedUpload } from './upload';

/** One list of x and one of y values for each stroke. */
export interface StrokesPayload {
  x: number[][];
  y: number[][];
}

const metadata = { input_type: 'web_editor' };
const orNull = ({ data }: { data?: KivoRecord | '' }) => data || null;

export class KivosApi extends Endpoints {
  searchKivos(query: string) {
    return this.client.post<{ hits: { _source: KivoRecord }[] }>('/v1/search/kivos', { query });
  }
  async getKivo(id: string) {
    const url = path`/v1/kivos/${id}`;
    return (await this.inTurn(url, () => this.client.get<KivoRecord>(url))).data;
  }
  async postKivos(src: string, config: RecognitionOptions) {
    return orNull(await this.client.post('/v1/kivos', { src, config, metadata }));
  }
  async postTextKivos(body: { text?: string; latex?: string; folder_id?: string }) {
    return orNull(await intoFolder(body.folder_id, (folder_id) => this.client.post('/v1/kivos/text', { ...body, folder_id })));
  }
  async patchKivoByUuid(id: string, changes: Partial<KivoRecord>) {
    return (await this.patchInTurn<KivoRecord>(path`/v1/kivos/${id}`, changes)).data;
  }
  async postKivoStrokes(strokes: StrokesPayload, config: RecognitionOptions, live = false, skipOcr = false, folderId?: string) {
    const body = {
      strokes,
      config,
      live_drawing_client_id: live ? this.rootStore.uiStore.clientId : undefined,
      skip_ocr: skipOcr,
      metadata,
    };
    return orNull(await intoFolder(folderId, (folder_id) => this.client.post('/v1/kivos/strokes', { ...body, folder_id })));
  }
  async patchKivoStrokes(id: string, strokes: StrokesPayload | undefined, config: RecognitionOptions, sessionCompleted = false) {
    const body = { strokes, config, session_completed: sessionCompleted, metadata };
    return orNull(await this.client.patch(path`/v1/kivos/${id}/strokes`, body));
  }
  async getKivoStrokes(id: string) {
    return (await this.client.get<StrokesPayload>(path`/v1/kivos/${id}/strokes`)).data;
  }
  deleteKivoStrokes(id: string, signal?: AbortSignal) {
    return this.client.delete(path`/v1/kivos/${id}/strokes`, { signal });
  }
  async postKivosMultipart(image: Blob, config: RecognitionOptions, folderId: string, uploadId?: string) {
    const send = (folder = '') => {
      const form = new FormData();
      form.append('file', image, 'image.jpg');
      form.append('options_json', JSON.stringify({ config, metadata }));
      form.append('folder_id', folder);
      return this.client.post('/v1/kivos-multipart', form, { ...MULTIPART, ...noticedUpload(this.rootStore, uploadId) });
    };
    return orNull(await intoFolder(folderId, send));
  }
  deleteKivoById(id: string) {
    return this.client.delete(path`/v1/kivos/${id}`);
  }
  deleteKivosById(ids: readonly string[]) {
    return this.client.delete<{ message?: string }>(`/v1/kivos?${repeated('kivo_ids', ids)}`);
  }
}
