import { type InlineRule, type InlineState, optionsOf, type Token } from '../../engine/framework';
import { parseContent } from '../../engine/rules/text-commands-content';
import { reNumber } from '../../engine/scan/patterns';
import { codeSpans } from '../code';
import { getContent } from '../text/outer-braces';

const begin = /\\begin\s*\{(itemize|enumerate)\}/y;
const end = /\\end\s*\{(itemize|enumerate)\}/y;
const setCounter = /\\setcounter\s*\{[^{}]*\}\s*\{\s*([^{}\s][^{}]*)\}/y;

const unit = String.raw`(?:ex|em|pt|px|cm|mm|in|\\[a-zA-Z]+)`;
const size = String.raw`(?:=\s*)?-?(?:\d+\.?\d*|\.\d+)\s*${unit}`;
/** The space between items and before them. */
const spacing = new RegExp(
  String.raw`\\(?:set|addto)length\s*(?:\{\s*)?\\item(?:sep|indent)\s*(?:\}\s*)?\{[^{}]*\}|\\item(?:sep|indent)(?:\s*${size}(?:\s*(?:plus|minus)\s*${size})*)?`,
  'y',
);

// The closing bracket is looked for within a bound: a text may hold thousands of labels that never close.
const item = /\\item(?:\s*\[((?:\{[^{}]{0,500}\}|[^\]{]){0,500})\])?/y;
const nextCommand = /\\(?:item|(?:begin|end)\s*\{(?:itemize|enumerate)\})/g;

function matchAt({ src, pos }: InlineState, pattern: RegExp): RegExpExecArray | null {
  if (src[pos] !== '\\') return null;
  pattern.lastIndex = pos;
  return pattern.exec(src);
}

// Lists are blocks. Their rule cuts its lines with the rules below and says so in the environment; in running text, where an
// item may stand alone, the other commands are text.
const isInList = ({ env }: InlineState): boolean => !!env.isBlock;

function listRule(pattern: RegExp, push: (state: InlineState, match: RegExpExecArray) => void): InlineRule {
  return (state, silent) => {
    const match = !silent && isInList(state) && matchAt(state, pattern);
    if (!match) return false;
    push(state, match);
    state.pos += match[0].length;
    return true;
  };
}

export const list_begin_inline = listRule(begin, (state, [, type]) => {
  state.push(`${type}_list_open`, type === 'itemize' ? 'ul' : 'ol', 1);
});

export const list_close_inline = listRule(end, (state, [, type]) => {
  state.push(`${type}_list_close`, type === 'itemize' ? 'ul' : 'ol', -1);
});

/** \setcounter gives the number before that of the next item. */
export const list_setcounter_inline = listRule(setCounter, (state, [, value]) => {
  const number = value.trim();
  state.push('setcounter', '', 0).content = reNumber.test(number) ? String(Number(number) + 1) : '1';
});

function endOfItem(src: string, from: number): number {
  const codeAt = codeSpans(src);
  nextCommand.lastIndex = from;
  for (let match = nextCommand.exec(src); match; match = nextCommand.exec(src)) if (!codeAt(match.index)) return match.index;
  return src.length;
}

/** \item with its text, which goes on to the next command of a list. */
export const list_item_inline: InlineRule = (state, silent) => {
  if (silent) return false;
  const space = matchAt(state, spacing);
  if (space) {
    state.pos += space[0].length;
    return true;
  }
  const match = matchAt(state, item);
  if (!match) return false;
  const { src, pos, md } = state;
  const start = pos + match[0].length;
  const end = endOfItem(src, start);
  const content = src.slice(start, end).trim();
  const contentStart = end - src.slice(start, end).trimStart().length;
  const inlinePos = { start: pos, end, start_content: contentStart, end_content: contentStart + content.length };
  const token = Object.assign(state.push('item_inline', 'li', 0), { content, children: [] as Token[], inlinePos });
  const marker = match[1] === undefined ? undefined : getContent(match[1]);
  if (isInList(state)) {
    if (marker !== undefined) Object.assign(token, { marker, markerTokens: parseContent(state, marker) });
  } else {
    // No list has a margin for the label, so it is read before the text. The preview keeps the label of an item that it renders again.
    const label = marker && !optionsOf(md).renderElement?.inLine ? `${marker} ` : '';
    token.children = parseContent(state, label + content);
  }
  state.pos = end;
  return true;
};
