import type { AxiosRequestConfig } from 'axios';
import type { RootStore } from '../../root/root-store';

const WHOLE_REQUEST_MS = 300_000;
const STALL_MS = 60_000;

export interface UploadWatch {
  /** Told with every progress of the sending. */
  onProgress?: (loaded: number, total: number | undefined) => void;
  /** Cancels the request from outside. */
  signal?: AbortSignal;
}

/**
 * Options that end a request which takes over five minutes, or whose sending stands still for one. Once the last byte
 * is sent only the first limit holds: the server may need its time.
 */
export function uploadLimits({ onProgress, signal }: UploadWatch = {}): AxiosRequestConfig {
  const own = new AbortController();
  if (signal?.aborted) own.abort();
  signal?.addEventListener('abort', () => own.abort(), { once: true });
  let stall: ReturnType<typeof setTimeout> | undefined;
  return {
    timeout: WHOLE_REQUEST_MS,
    signal: own.signal,
    onUploadProgress: ({ loaded, total }) => {
      onProgress?.(loaded, total);
      clearTimeout(stall);
      if (loaded !== total) stall = setTimeout(() => own.abort(), STALL_MS);
    },
  };
}

/** The limits of an upload that has a notice on the screen, and its progress there. None without a notice. */
export const noticedUpload = ({ fileUploadNotification }: RootStore, uploadId?: string): AxiosRequestConfig =>
  uploadId ? uploadLimits({ onProgress: (loaded, total) => fileUploadNotification.updateUploadedBytes(loaded, total, uploadId) }) : {};
