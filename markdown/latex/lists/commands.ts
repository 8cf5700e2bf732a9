import { codeSpans } from '../code';
import { getContent } from '../text/outer-braces';

// What the commands of a list look like. All patterns but the last are tried at one place.

const distances = 'noitemsep|nosep|nolistsep|wide|(?:left|right)margin|itemsep|topsep|parsep|partopsep|labelsep|itemindent|labelindent';
const spacingOptions = String.raw`(?: *\[ *(?:(?:${distances})(?: *=[^,[\]\n]*)? *(?:, *|(?=\])))+\])?`;
/** The beginning of a list, with options that only set its distances, such as [noitemsep, leftmargin=*]. */
export const beginList = new RegExp(String.raw`\\begin\s*\{(itemize|enumerate)\}${spacingOptions}`, 'y');
export const endList = /\\end\s*\{(itemize|enumerate)\}/y;
export const setCounter = /\\setcounter\s*\{[^{}]*\}\s*\{\s*([^{}\s][^{}]*)\}/y;

const unit = String.raw`(?:ex|em|pt|px|cm|mm|in|\\[a-zA-Z]+)`;
const size = String.raw`(?:=\s*)?-?(?:\d+\.?\d*|\.\d+)\s*${unit}`;
const setLength = String.raw`\\(?:set|addto)length\s*(?:\{\s*)?\\item(?:sep|indent)\s*(?:\}\s*)?\{[^{}]*\}`;
const length = String.raw`\\item(?:sep|indent)(?:\s*${size}(?:\s*(?:plus|minus)\s*${size})*)?`;
/** The space between items and before them. */
export const spacing = new RegExp(`${setLength}|${length}`, 'y');

// The closing bracket is looked for within a bound: a text may hold thousands of labels that never close.
const item = /\\item(?:(\s*)\[((?:\{[^{}]{0,500}\}|[^\]{]){0,500})\])?/y;

/** Reads \item with its own label. With a blank before it, `[text](address)` is a link that the item begins with. */
export function readItem(src: string, pos: number): { marker?: string; end: number } | undefined {
  item.lastIndex = pos;
  const match = item.exec(src);
  if (!match) return undefined;
  const [command, blank, label] = match;
  const end = pos + command.length;
  if (label === undefined || (blank && src[end] === '(')) return { end: pos + '\\item'.length };
  return { marker: getContent(label), end };
}

const nextCommand = /\\(?:item|(?:begin|end)\s*\{(?:itemize|enumerate)\})/g;

/** Where the text of an item ends: at the next command of a list outside code. */
export function endOfItem(src: string, from: number): number {
  const codeAt = codeSpans(src);
  nextCommand.lastIndex = from;
  for (let match = nextCommand.exec(src); match; match = nextCommand.exec(src)) if (!codeAt(match.index)) return match.index;
  return src.length;
}
