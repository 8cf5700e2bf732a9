import { Endpoints, path } from './endpoints';

export interface ConversionReply {
  conversion: { id: string; conversion_status: Record<string, { status: string }> };
}

export class ConversionsApi extends Endpoints {
  postConversions(request: object) {
    return this.client.post<ConversionReply>('/v1/conversions', request);
  }
  getConversionStatus(id: string) {
    return this.client.get<ConversionReply>(path`/v1/conversions/${id}`);
  }
  /** The converted file: its bytes when it goes on to Overleaf, else a blob to save. */
  getConversionByFormat(id: string, format: string, toOverleaf?: false): Promise<{ data: Blob }>;
  getConversionByFormat(id: string, format: string, toOverleaf: true): Promise<{ data: ArrayBuffer }>;
  getConversionByFormat(id: string, format: string, toOverleaf?: boolean): Promise<{ data: Blob | ArrayBuffer }>;
  getConversionByFormat(id: string, format: string, toOverleaf = false) {
    return this.client.get(path`/v1/conversions/${id}/${format}`, { responseType: toOverleaf ? 'arraybuffer' : 'blob' });
  }
  postExportUploadToS3(body: object) {
    return this.client.post<{ url: string }>('/v1/export/upload', body);
  }
}
