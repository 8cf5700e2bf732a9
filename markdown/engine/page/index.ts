// What a page with rendered text needs without rendering any itself: no typesetting engine is loaded here.
export { handleClick, scrollPage } from './clicks';
export { addStyleOnce } from './style-element';
