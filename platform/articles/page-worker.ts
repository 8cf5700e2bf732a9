import { parentPort, workerData } from 'node:worker_threads';
import { QuenloMarkdownModel } from 'markdown';

parentPort?.postMessage({
  html: QuenloMarkdownModel.markdownToHTML(workerData, { htmlTags: true, width: 800 }),
  style: QuenloMarkdownModel.getQuenloStyle(true),
});
