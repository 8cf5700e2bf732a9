import type { BlockRule, Token } from '../framework';

/**
 * Lists without blank lines hide the paragraphs of their items, as three tokens each. Blocks of the dialect begin with the same
 * token and hold more: with one end hidden, the other would close an element around the list.
 */
export const keepingBlocksWhole =
  (list: BlockRule): BlockRule =>
  (state, startLine, endLine, silent) => {
    const first = state.tokens.length;
    if (!list(state, startLine, endLine, silent)) return false;
    for (let i = first; i < state.tokens.length - 2; i++) {
      const [open, , third]: Token[] = state.tokens.slice(i, i + 3);
      if (open.type === 'paragraph_open' && open.hidden && third.type !== 'paragraph_close') open.hidden = third.hidden = false;
    }
    return true;
  };
