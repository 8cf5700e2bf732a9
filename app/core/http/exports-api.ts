import type { AxiosRequestConfig } from 'axios';
import { Endpoints } from './endpoints';

const asBlob = { responseType: 'blob' } as const;

export class ExportsApi extends Endpoints {
  /** A converted form of a PDF, by the complete address that its record names. */
  getPdfsFormat(address: string, options: AxiosRequestConfig = {}) {
    return this.client.get(address, options);
  }
  async postPDFHtml(body: { qmd: string }) {
    return (await this.client.post<Blob>('/v2/export/pdf/html', body, asBlob)).data;
  }
  async postPDFLatex(body: { qmd: string }) {
    return (await this.client.post<Blob>('/v2/export/pdf/latex', body, asBlob)).data;
  }
  exportAllNotes() {
    return this.client.get<Blob>('/v1/export/notes', asBlob);
  }
  postExportOverleaf(body: object) {
    return this.client.post('/v1/export/overleaf', body);
  }
}
