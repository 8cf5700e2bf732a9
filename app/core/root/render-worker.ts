/** A thread of its own that renders text. Its script is a separate file: the page starts without the engine. */
export const createRenderWorker = (): Worker =>
  new Worker(new URL('../../editor/worker/render-worker.ts', import.meta.url), { type: 'module' });
