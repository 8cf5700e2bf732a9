import type { PostInlineRule, Token } from '../framework';

/** Joins adjacent texts, which keep the place where their source ends. Pairing of markers has changed the levels; they are counted anew. */
export const textCollapse: PostInlineRule = (state) => {
  const tokens: Token[] = state.tokens;
  let level = 0;
  let kept = 0;
  tokens.forEach((token, i) => {
    if (token.nesting < 0) level--;
    token.level = level;
    if (token.nesting > 0) level++;
    const next = tokens[i + 1];
    if (token.type !== 'text' || next?.type !== 'text') {
      tokens[kept++] = token;
      return;
    }
    if (token.nextPos !== undefined) next.nextPos ??= token.nextPos + next.content.length;
    next.content = token.content + next.content;
  });
  tokens.length = kept;
  return false;
};
