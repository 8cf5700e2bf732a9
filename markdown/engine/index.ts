export { ParserErrors, QuenloMarkdownModel } from './model';
export type { MarkdownToHtmlOptions } from './options';
export { MarkdownLoaderView } from './views/markdown-loader-view';
export { MarkdownRenderView } from './views/markdown-render-view';
