import type { BlockState, InlineRule, Token } from '../../engine/framework';
import { codeSpans } from '../code';
import { list_begin_inline, list_close_inline, list_item_inline, list_setcounter_inline } from './inline-rules';

const listCommands: InlineRule[] = [list_begin_inline, list_item_inline, list_close_inline, list_setcounter_inline];

/**
 * Cuts a line of a list at its commands. The text between them is parsed with that of all other blocks, so that formulas and
 * footnotes are numbered in their turn.
 */
export function cutLine(state: BlockState, text: string): Token[] {
  const tokens: Token[] = [];
  const inline = new state.md.inline.State(text, state.md, state.env, tokens);
  const codeAt = codeSpans(text);
  const take = (end: number) => {
    inline.pending += text.slice(inline.pos, end);
    inline.pos = end;
  };
  state.env.isBlock = true;
  try {
    for (let pos = text.indexOf('\\'); pos >= 0; pos = text.indexOf('\\', inline.pos)) {
      take(pos);
      const code = codeAt(pos);
      // The backslash takes the next character with it: two of them begin no command.
      if (code || !listCommands.some((rule) => rule(inline, false))) take(code?.posEnd ?? pos + 2);
    }
  } finally {
    state.env.isBlock = false;
  }
  take(text.length);
  if (inline.pending) inline.pushPending();
  return tokens;
}
