import { type MarkdownToHtmlOptions, ParserErrors } from './options';
import * as pipeline from './pipeline';
import { renderSettings } from './render-settings';

export { ParserErrors };

export const QuenloMarkdownModel = {
  markdownToHTML: (text: string, options: MarkdownToHtmlOptions = {}): string => {
    renderSettings.disableRules = [];
    return pipeline.markdownToHTML(text, options);
  },
};
