import { readFile } from 'node:fs/promises';
import { createRequire } from 'node:module';
import { dirname, join } from 'node:path';
import type { Plugin } from 'vite';

const source = dirname(createRequire(import.meta.url).resolve('dictionary-en'));

/** The files of the dictionary, by the addresses that the search asks for, with the licence that goes with them. */
const files: Record<string, string> = {
  'typo/dictionaries/en_US/en_US.aff': 'index.aff',
  'typo/dictionaries/en_US/en_US.dic': 'index.dic',
  'typo/dictionaries/en_US/license': 'license',
};
const read = (address: string) => readFile(join(source, files[address]), 'utf8');

export const servedDictionary = (): Plugin => ({
  name: 'served-dictionary',
  async generateBundle() {
    for (const fileName of Object.keys(files)) this.emitFile({ type: 'asset', fileName, source: await read(fileName) });
  },
  configureServer(server) {
    server.middlewares.use(async (request, reply, next) => {
      const address = request.url?.split('?')[0].slice(1) ?? '';
      if (!Object.hasOwn(files, address)) return next();
      reply.setHeader('Content-Type', 'text/plain').end(await read(address));
    });
  },
});
