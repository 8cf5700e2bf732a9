import type { BlockRule, Token } from '../framework';

/**
 * Lists without blank lines hide the paragraphs of their items, as three tokens each. Blocks of the dialect begin with the same
 * token and hold more: with one end hidden, the other would close an element around the list. A paragraph also ends where a display
 * formula begins or ends: hidden, the next would go on in its line.
 */
export const keepingBlocksWhole =
  (list: BlockRule): BlockRule =>
  (state, startLine, endLine, silent) => {
    const first = state.tokens.length;
    if (!list(state, startLine, endLine, silent)) return false;
    for (let i = first + 1; i < state.tokens.length - 2; i++) {
      const [previous, open, , third]: Token[] = state.tokens.slice(i - 1, i + 3);
      if (open.type !== 'paragraph_open' || !open.hidden) continue;
      if (third.type !== 'paragraph_close' || previous.type === 'paragraph_close') open.hidden = third.hidden = false;
    }
    return true;
  };
