import { readFile } from 'node:fs/promises';
import { fileURLToPath } from 'node:url';
import type { Plugin } from 'vite';

const folder = fileURLToPath(new URL('.', import.meta.url));

/** Shows the page under /play/ of the application's dev server, whose own root lies elsewhere. */
export const playPage = (): Plugin => ({
  name: 'play-page',
  apply: 'serve',
  configureServer(server) {
    server.middlewares.use(async (request, reply, next) => {
      if (!/^\/play\/?(\?|$)/.test(request.url ?? '')) return next();
      const page = (await readFile(`${folder}index.html`, 'utf8')).replaceAll('"./', `"/@fs${folder}`);
      reply.setHeader('Content-Type', 'text/html').end(await server.transformIndexHtml('/play/', page));
    });
  },
});
