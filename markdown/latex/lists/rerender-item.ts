import { type BlockRule, optionsOf } from '../../engine/framework';
import { pushBody } from '../copy-tokens';
import { linesBetween } from '../environments';
import { readItem } from './commands';

/**
 * An item that holds blocks, rendered by itself: all lines are its text. The preview keeps the element's marker and number,
 * which come from the list.
 */
export const ReRenderListsItem: BlockRule = (state, startLine, endLine) => {
  const { class: itemClass } = optionsOf(state.md).renderElement ?? {};
  if (itemClass !== 'li_enumerate' && itemClass !== 'li_itemize') return false;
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
