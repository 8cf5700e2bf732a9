export { ParserErrors, QuenloMarkdownModel } from './model';
