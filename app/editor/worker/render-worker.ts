import { handleWorkerMessage } from './handle-message';
import type { RenderWorkerMessage } from './protocol';

self.onmessage = ({ data }: MessageEvent<RenderWorkerMessage | null>) => {
  const text = data && ('qmd' in data ? data.qmd : 'content' in data ? data.content : '');
  // Only its length: the log is no place for a private document.
  console.log('[RenderWorker]', data?.event, text?.length);
  self.postMessage(handleWorkerMessage(data));
};
