import { QuenloMarkdownModel } from 'markdown';
import { answer } from '../jobs/answer';
import type { Rendered } from './rendering';

answer<string, Rendered>((qmd) => ({
  html: QuenloMarkdownModel.markdownToHTML(qmd, { htmlTags: true, width: 800 }),
  style: QuenloMarkdownModel.getQuenloStyle(true),
}));
