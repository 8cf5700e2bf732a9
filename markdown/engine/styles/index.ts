export { clipboardCopyStyles } from './clipboard-copy';
export { codeClass, codeStyles } from './code';
export { ContainerStyle } from './container';
export { PreviewStyle, QuenloStyle, resetBodyStyles, TocStyle } from './document';
export { fontsStyles, serifFontsAddress } from './fonts';
export { listsStyles } from './lists';
export { getMaxWidthStyle } from './max-width';
export { heightMenuItem, maxWidthMenu, menuStyle, paddingMenu, paddingMenuBottomSmall } from './menu';
export { tabularStyles } from './tabular';
