export { ParserErrors, QuenloMarkdownModel } from './model';
export { MarkdownLoaderView } from './views/markdown-loader-view';
export { MarkdownRenderView } from './views/markdown-render-view';
