import type { BlockRule } from '../../engine/framework';
import type { RenderElement } from '../../engine/options';
import { pushBody } from '../copy-tokens';
import { linesBetween } from '../environments';
import { readItem } from './commands';

export const isListItem = (element?: RenderElement): boolean => element?.class === 'li_enumerate' || element?.class === 'li_itemize';

/**
 * An item that holds blocks, rendered by itself: all lines are its text. The preview keeps the element's marker and number,
 * which come from the list.
 */
export const ReRenderListsItem: BlockRule = (state, startLine, endLine) => {
  const item = readItem(state.src, state.bMarks[startLine] + state.tShift[startLine]);
  if (!item) return false;
  const lastLine = endLine - 1;
  const end = { name: '', line: lastLine, start: state.eMarks[lastLine], end: state.eMarks[lastLine] };
  state.push('latex_list_item_open', 'li', 1).map = [startLine, endLine];
  pushBody(state, linesBetween(state, { line: startLine, end: item.end }, end));
  state.push('latex_list_item_close', 'li', -1);
  state.line = endLine;
  return true;
};
