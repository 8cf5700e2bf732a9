import { styleSheet, tags, typeset } from '../math/typeset/engine';
import { decline, escapeHtml, type InlineRule, type Parser, placeRules, type RenderRule } from './framework';

// Stands in for the math plugin until it lands: formulas between dollars, and the neighbours that other plugins ask for.
const simpleMath: InlineRule = (state, silent) => {
  const marker = state.src.startsWith('$$', state.pos) ? '$$' : '$';
  if (!state.src.startsWith(marker, state.pos)) return false;
  const start = state.pos + marker.length;
  const end = state.src.indexOf(marker, start);
  if (end < 0) return false;
  if (!silent) state.push(marker === '$' ? 'inline_math' : 'display_math', '', 0).content = state.src.slice(start, end);
  state.pos = end + marker.length;
  return true;
};

const render: RenderRule = (tokens, index) => {
  const { content, type } = tokens[index];
  const block = type !== 'inline_math';
  try {
    tags.reset(0);
    const { container, adaptor } = typeset(content, 'tex', block, { em: 16, ex: 8, cwidth: 1200, lwidth: 100000, scale: 1 }, false);
    return `<span class="${block ? 'math-block' : 'math-inline'}">${adaptor.outerHTML(container)}</span>`;
  } catch {
    return escapeHtml(content);
  }
};

export const mdPluginMathEngine = (_options: object) => (parser: Parser) => {
  placeRules(parser, [
    { chain: 'inline', name: 'multiMath', rule: decline, before: 'escape' },
    { chain: 'inline', name: 'simpleMath', rule: simpleMath, last: true },
  ]);
  parser.renderer.rules.inline_math = parser.renderer.rules.display_math = render;
};

export const texReset = (next?: number) => tags.reset((next || 1) - 1);
export const getLastEquationNumber = () => (tags as unknown as { counter: number }).counter;
export const checkFormula = (text: string, _showTimeLog?: boolean) => text;
export const mathStyleSheet = () => (styleSheet() as unknown as { children: { value: string }[] }).children[0].value;
