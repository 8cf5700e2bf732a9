import { fileURLToPath } from 'node:url';
import type { Plugin } from 'vite';
import { languagesWithTable, readTableText } from './tools/tables.ts';

const address = (code: string) => `assets/locales/${code}/translation.json`;

/** Serves each table as a file of its own too, so that a text can be mended without a new build of the application. */
export const servedTables = (): Plugin => ({
  name: 'served-tables',
  generateBundle() {
    for (const code of languagesWithTable()) this.emitFile({ type: 'asset', fileName: address(code), source: readTableText(code) });
  },
  configureServer(server) {
    server.middlewares.use((request, reply, next) => {
      const code = languagesWithTable().find((one) => request.url?.split('?')[0] === `/${address(one)}`);
      if (!code) return next();
      reply.setHeader('Content-Type', 'application/json').end(readTableText(code));
    });
    server.watcher.add(fileURLToPath(new URL('.', import.meta.url)));
  },
});
