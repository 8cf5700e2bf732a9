import { type MarkdownToHtmlOptions, ParserErrors, QuenloMarkdownModel } from 'markdown';
import { copyFormats, documentOptions } from '../../render-options';

/** A block by itself: it has no number, no line and no buttons, and keeps its errors for those who look for them. */
const inlineWidgetRenderOptions: MarkdownToHtmlOptions = {
  ...documentOptions,
  lineNumbering: false,
  outMath: { ...copyFormats, include_error: true },
  nonumbers: true,
  parserErrors: ParserErrors.hide,
};

export const renderWidgetHtml = (text: string, options: MarkdownToHtmlOptions = {}): string =>
  QuenloMarkdownModel.markdownToHTML(text, { ...inlineWidgetRenderOptions, ...options });
