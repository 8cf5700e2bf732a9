import { QuenloMarkdownModel } from 'markdown';
import { forgetDefinitions } from 'markdown/typeset';
import { answer } from '../jobs/answer';
import type { Rendered } from './rendering';

answer<string, Rendered>((qmd) => {
  // Those of the last article, whoever wrote it.
  forgetDefinitions();
  return {
    html: QuenloMarkdownModel.markdownToHTML(qmd, { htmlTags: true, width: 800 }),
    style: QuenloMarkdownModel.getQuenloStyle(true),
  };
});
