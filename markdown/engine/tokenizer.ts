import { type BlockState, type InlineState, optionsOf, type Parser, Token } from './framework';
import { noteParagraph, pushKnownParagraph } from './plain-paragraphs';
import { detached } from './text';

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

/** The framework's loop over the lines of a text. Paragraphs that are known to be no more needn't ask all rules again. */
function tokenizeBlocks(this: Parser['block'], state: BlockState, startLine: number, endLine: number): void {
  const rules = this.ruler.getRules('');
  const maxNesting = optionsOf(state.md).maxNesting ?? 100;
  let hasEmptyLines = false;
  for (let line = startLine; line < endLine; ) {
    line = state.skipEmptyLines(line);
    state.line = line;
    if (line >= endLine || state.sCount[line] < state.blkIndent) break;
    if (state.level >= maxNesting) {
      state.line = endLine;
      break;
    }
    if (!pushKnownParagraph(state, line, endLine)) {
      const first = state.tokens.length;
      for (let i = 0; i < rules.length && !rules[i](state, line, endLine, false); i++);
      noteParagraph(state, line, endLine, first);
    }
    // Blank lines make the items of a list stand apart; those behind the last block don't count.
    state.tight = !hasEmptyLines;
    if (state.isEmpty(state.line - 1)) hasEmptyLines = true;
    line = state.line;
    if (line < endLine && state.isEmpty(line)) {
      hasEmptyLines = true;
      state.line = ++line;
    }
  }
}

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
  block.tokenize = tokenizeBlocks;
  const { skipToken } = inline;
  inline.skipToken = function (state) {
    const start = state.pos;
    skipToken.call(this, state);
    if (state.pos === start) state.pos++;
  };
  const { parse } = inline;
  // What comes of a text may be remembered, and the document that it was cut out of must not.
  inline.parse = (src, ...rest) => parse.call(inline, detached(src), ...rest);
  limitDepth(inline, 'text');
  limitDepth(block, 'inline');
}
