import type { Plugin } from 'vite';

/**
 * Names the application's script and styles in the host page. The browser would hear of them only from the first script, which is small
 * so that it can run before them.
 */
export const pageFetchedAhead = (): Plugin => ({
  name: 'page-fetched-ahead',
  transformIndexHtml: {
    order: 'post',
    handler(_page, { bundle = {} }) {
      const chunks = Object.values(bundle).filter((file) => file.type === 'chunk');
      const start = chunks.find(({ isEntry, facadeModuleId }) => isEntry && facadeModuleId?.endsWith('index.html'));
      const page = chunks.find(({ facadeModuleId }) => facadeModuleId?.endsWith('/root/page.tsx'));
      if (!start || !page) return;
      const isNew = (name: string) => name !== start.fileName && !start.imports.includes(name);
      const scripts = [page.fileName, ...page.imports].filter(isNew);
      const styles = chunks
        .filter(({ fileName }) => scripts.includes(fileName))
        .flatMap((chunk) => [...(chunk.viteMetadata?.importedCss ?? [])]);
      const link = (rel: string) => (name: string) => ({
        tag: 'link',
        attrs: { rel, crossorigin: true, href: `/${name}` },
        injectTo: 'head' as const,
      });
      return [...scripts.map(link('modulepreload')), ...styles.map(link('stylesheet'))];
    },
  },
});
