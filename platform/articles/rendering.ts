import { Worker } from 'node:worker_threads';

export interface Rendered {
  html: string;
  style: string;
}

const LONGEST = 60_000;
const MOST_REMEMBERED = 50;
const byTextAndId = new Map<string, Promise<Rendered>>();

/** Renders on a thread of its own: an article full of formulas takes seconds, and people's notes are saved meanwhile. */
function render(qmd: string): Promise<Rendered> {
  const worker = new Worker(new URL('./page-worker.mjs', import.meta.url), {
    workerData: qmd,
    execArgv: ['-C', 'kivo-source'],
  });
  const late = setTimeout(() => worker.terminate(), LONGEST);
  return new Promise<Rendered>((done, failed) => {
    worker.once('message', done).once('error', failed);
    worker.once('exit', () => failed(new Error('The article took too long to render.')));
  }).finally(() => {
    clearTimeout(late);
    worker.terminate();
  });
}

/** The rendered text of an article, remembered for the last ones that were read. `version` changes with the text. */
export function renderedArticle(publicId: string, version: string, qmd: string): Promise<Rendered> {
  const key = `${publicId} ${version}`;
  const known = byTextAndId.get(key);
  if (known) return known;
  const rendered = render(qmd);
  byTextAndId.set(key, rendered);
  rendered.catch(() => byTextAndId.delete(key));
  if (byTextAndId.size > MOST_REMEMBERED) byTextAndId.delete(byTextAndId.keys().next().value as string);
  return rendered;
}
