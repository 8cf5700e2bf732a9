const start = () => new Worker(new URL('../editor/worker/render-worker.ts', import.meta.url), { type: 'module' });

// The first preview waits for the engine: it starts with the page, and not before, or on a busy machine both would take longer
// and nobody could write yet.
let first: Worker | undefined = globalThis.Worker && start();

/** A thread of its own that renders text. Its script is a separate file: the page starts without the engine. */
export function createRenderWorker(): Worker {
  const worker = first ?? start();
  first = undefined;
  return worker;
}
