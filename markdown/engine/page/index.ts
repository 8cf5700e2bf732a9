// What a page with rendered text needs without rendering any itself: no typesetting engine is loaded here.
export * from '../../math/browser';
export { formatSourceHtmlWord, formatSourceMML, parseMarkdownByElement } from '../sources';
export { serifFontsAddress } from '../styles/fonts';
export { handleClick, scrollPage } from './clicks';
export { generateHtmlPage } from './standalone';
export { addStyleOnce } from './style-element';
