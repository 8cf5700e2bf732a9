import { type BlockRule, type InlineRule, optionsOf, type Parser, rulesOf } from '../../engine/framework';
import { lineText } from '../../engine/rules/document-lines';
import { nextIndexOf } from '../../engine/scan/next-index';
import { closeTagMML, mathMLInlineRegex, openTagMML } from '../../engine/scan/patterns';
import { validateMathMLShallow } from '../mathml/check';
import { convertMathToHtml } from '../typeset/token';

/** Whether a formula may begin here: one that closes before the next one begins. Of thousands that stay open, none is read. */
function mayClose(text: string, start: number): boolean {
  const end = nextIndexOf(text, '</math', start);
  const next = nextIndexOf(text, '<math', start + 1);
  return end >= 0 && (next < 0 || next > end);
}

/** A `math` element within a line of text, or a whole paragraph that the block rule made of one. */
export const inlineMathML: InlineRule = (state, silent) => {
  const { src, pos: start, posMax } = state;
  if (src[start] !== '<' || start + 2 >= posMax) return false;
  try {
    const match = src.startsWith('<math', start) && mayClose(src, start) && src.slice(start).match(mathMLInlineRegex);
    if (!match || !validateMathMLShallow(match[0]).ok) return false;
    const end = start + match[0].length;
    if (!silent) {
      const token = state.push(match[1].includes('block') ? 'display_mathML' : 'inline_mathML', '', 0);
      token.content = match[0];
      convertMathToHtml(state, Object.assign(token, { inlinePos: { start, end } }), optionsOf(state.md));
    }
    state.pos = end;
    return true;
  } catch (error) {
    console.log('[ERROR]=>[inlineMathML]=>', error);
    return false;
  }
};

type BlockFunction = (...args: Parameters<BlockRule>) => boolean | void;
const terminators = new WeakMap<Parser, BlockFunction[]>();

/** The rules that may end the block: a paragraph's, and those that name the rule as one they interrupt. */
export function collectTerminatorRules(parser: Parser, own: BlockRule, ruleName = 'mathMLBlock'): BlockFunction[] {
  const known = terminators.get(parser);
  if (known) return known;
  const naming = rulesOf(parser, 'block').filter(({ enabled, alt }) => enabled && alt.includes(ruleName));
  const rules = new Set<BlockFunction>([...parser.block.ruler.getRules('paragraph'), ...naming.map(({ fn }) => fn as BlockFunction)]);
  rules.delete(own);
  terminators.set(parser, [...rules]);
  return [...rules];
}

/** A `math` element over several lines. */
export const mathMLBlock: BlockRule = (state, startLine, endLine, silent) => {
  try {
    const first = lineText(state, startLine);
    if (first[0] !== '<' || !openTagMML.test(first) || mathMLInlineRegex.test(first)) return false;
    if (!mayClose(state.src, state.bMarks[startLine] + state.tShift[startLine])) return false;

    const rules = collectTerminatorRules(state.md, mathMLBlock);
    let line = startLine + 1;
    while (line < endLine && !closeTagMML.test(lineText(state, line))) {
      if (rules.some((rule) => rule(state, line, endLine, true))) return false;
      line++;
    }
    if (line >= endLine) return false;
    const content = state.getLines(startLine, line + 1, state.blkIndent, false);
    if (!validateMathMLShallow(content).ok) return false;
    if (silent) return true;

    state.line = line + 1;
    state.push('paragraph_open', 'div', 1).map = [startLine, state.line];
    const inline = state.push('inline', '', 0);
    inline.content = content;
    inline.map = [startLine, state.line];
    inline.children = [];
    state.push('paragraph_close', 'div', -1);
    return true;
  } catch (error) {
    console.log('[ERROR]=>[mathMLBlock]=>', error);
    return false;
  }
};
