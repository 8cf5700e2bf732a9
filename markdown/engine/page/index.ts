// What a page with rendered text needs without rendering any itself: no typesetting engine is loaded here.
export * from '../../math/browser';
export { handleClick, scrollPage } from './clicks';
export { addStyleOnce } from './style-element';
