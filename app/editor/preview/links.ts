export { handleClick as onPreviewLinkClick, scrollPage as smoothScrollTo } from 'markdown/page';
