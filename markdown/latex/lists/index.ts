export { Lists } from './block-rule';
export { list_begin_inline, list_close_inline, list_item_inline, list_setcounter_inline } from './inline-rules';
export { ReNewCommand, reNewCommandInLine } from './label-styles';
export { listRenderers } from './render-lists';
export { isListItem, ReRenderListsItem } from './rerender-item';
