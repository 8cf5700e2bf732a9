import { type InlineState, optionsOf, type Parser, Token } from './framework';

/**
 * The framework's loop over inline text, with what it lacks: a rule that answers yes without moving on, or that leaves the
 * deepest level open, can't hold it up for ever.
 */
export const tokenizeWith = (afterMatch?: (state: InlineState) => void) =>
  function tokenize(this: Parser['inline'], state: InlineState): void {
    const rules = this.ruler.getRules('');
    const maxNesting = optionsOf(state.md).maxNesting ?? 100;
    while (state.pos < state.posMax) {
      const start = state.pos;
      let matched = false;
      if (state.level < maxNesting) for (let i = 0; i < rules.length && !matched; i++) matched = !!rules[i](state, false);
      if (matched && state.pos > start) afterMatch?.(state);
      else state.pending += state.src[state.pos++];
    }
    if (state.pending) state.pushPending();
  };

type Parse = (src: string, parser: Parser, env: object, tokens: Token[]) => void;

/** Rules parse the text inside their braces anew. Past a depth that no writer reaches, it stays as it is. */
const deepest = 50;

function limitDepth(chain: { parse: Parse }, typeOfRest: 'text' | 'inline'): void {
  const { parse } = chain;
  let depth = 0;
  chain.parse = function (src, parser, env, tokens) {
    if (depth >= deepest) {
      const rest: Token = new Token(typeOfRest, '', 0);
      tokens.push(Object.assign(rest, { content: src, children: [] }));
      return;
    }
    depth++;
    try {
      parse.call(this, src, parser, env, tokens);
    } finally {
      depth--;
    }
  };
}

/** Makes a parser safe against text that is written to stop it. */
export function installTokenizer(parser: Parser): void {
  const { inline, block } = parser;
  inline.tokenize = tokenizeWith();
  const { skipToken } = inline;
  inline.skipToken = function (state) {
    const start = state.pos;
    skipToken.call(this, state);
    if (state.pos === start) state.pos++;
  };
  limitDepth(inline, 'text');
  limitDepth(block, 'inline');
}
