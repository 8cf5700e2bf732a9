import { gzipSync } from 'node:zlib';
import { QuenloMarkdownModel } from 'markdown';
import { answer } from '../jobs/answer';
import { places, type Unrendered } from './rendering';

answer<Unrendered, Uint8Array>(({ page, qmd }) => {
  const text = QuenloMarkdownModel.markdownToHTML(qmd, { htmlTags: true, width: 800 });
  const style = QuenloMarkdownModel.getQuenloStyle(true);
  return gzipSync(
    page.replace(places.style, () => style).replace(places.text, () => text),
    { level: 1 },
  );
});
