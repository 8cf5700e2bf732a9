import type { AxiosRequestConfig } from 'axios';
import type { PdfRecord } from '../files/records';
import { Endpoints, path } from './endpoints';

export interface PdfsQuery {
  limit?: number;
  deleted?: boolean;
  folder_id?: string;
  input_file?: string;
  /** In small letters. */
  name_contains?: string;
  status?: string;
  /** The server's own text for the next page: goes back unchanged. */
  older_query?: string | null;
}

export interface PdfsPage {
  pdfs: PdfRecord[];
  pagination?: { older_query?: string };
}

export class PdfsApi extends Endpoints {
  /** A PDF's record, or one of its files: "lines.json", "lines.qmd.json" or "qmd". */
  async getPdf<T = { pdf: PdfRecord }>(id: string, resource = ''): Promise<T> {
    const { data } = await this.client.get(path`/v1/pdfs/${id}` + (resource && path`/${resource}`));
    // A page that is not converted yet stands as null.
    if (Array.isArray(data?.pages)) data.pages = data.pages.filter((page: unknown) => page !== null);
    return data;
  }
  async getPdfs({ deleted = false, older_query, ...query }: PdfsQuery = {}): Promise<PdfsPage> {
    const { limit, folder_id, input_file, status, name_contains } = query;
    const parts = Object.entries({ limit, deleted, folder_id, input_file, status, name_contains })
      .filter(([, value]) => value !== undefined && value !== null)
      .map(([key, value]) => `${key}=${encodeURIComponent(String(value))}`);
    if (older_query) parts.push(older_query);
    return (await this.client.get<PdfsPage>(`/v1/pdfs?${parts.join('&')}`)).data;
  }
  postUploadPdf(body: FormData, options: AxiosRequestConfig = {}) {
    const headers = { 'Content-Type': 'multipart/form-data', ...options.headers };
    return this.client.post<{ pdf: PdfRecord }>('/v1/pdfs', body, { ...options, headers });
  }
  uploadTempFileContent(uuid: string, chunk: Blob, options: AxiosRequestConfig = {}) {
    const headers = { 'Content-Type': 'application/octet-stream', ...options.headers };
    return this.client.post(path`/v1/temp_files/${uuid}/content`, chunk, { ...options, headers });
  }
  getTempFileInfo(uuid: string, options: AxiosRequestConfig = {}) {
    return this.client.get<{ file_size?: number }>(path`/v1/temp_files/${uuid}`, options);
  }
  patchPdfById(id: string, changes: Pick<Partial<PdfRecord>, 'input_file' | 'folder_id'>) {
    return this.patchInTurn<PdfRecord>(path`/v1/pdfs/${id}`, changes);
  }
  deletePdfById(id: string) {
    return this.client.delete<{ message?: string }>(path`/v1/pdfs/${id}`);
  }
}
