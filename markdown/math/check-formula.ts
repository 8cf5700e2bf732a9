import { findEndMarkerPos } from './rules/end-marker';

/** Everything that opens a formula after a backslash; a reference is copied as one piece. */
const opening = /\\(?:\\\[|\[|\\\(|\(|begin\{([^}]*)\}|eqref\{[^}]*\})/y;
const closings: Record<string, string> = { '\\\\[': '\\\\]', '\\[': '\\]', '\\\\(': '\\\\)', '\\(': '\\)' };
const notMath = /abstract|center|left|right|table|figure|tabular|enumerate|itemize/;

/** Joins the lines of a formula. A blank stays where joining would make one word or command of two, and a comment keeps its end. */
const joinLines = (formula: string): string =>
  formula.replace(/([^\n]*)\n+(?=([\s\S]?))/g, (_lines, line: string, next: string) => {
    if (/(?<!\\)(?:\\\\)*%/.test(line)) return `${line}\n`;
    const merges = (/[a-z\d]$/i.test(line) && /[a-z\d]/i.test(next)) || (line.endsWith('\\\\') && next === '[');
    return merges ? `${line} ` : line;
  });

interface Opening {
  length: number;
  close: string;
}

function openingAt(text: string, position: number): Opening | null {
  if (text[position] === '$') {
    const close = text[position + 1] === '$' ? '$$' : '$';
    return { length: close.length, close };
  }
  opening.lastIndex = position;
  const match = opening.exec(text);
  if (!match || (match[1] && notMath.test(match[1]))) return null;
  const close = closings[match[0]] ?? (match[1] === undefined ? '' : `\\end{${match[1]}}`);
  return { length: match[0].length, close };
}

/** Writes each formula of a text on one line. */
export function checkFormula(text: string, showTimeLog = false): string {
  const begun = Date.now();
  let result = '';
  let position = 0;
  while (position < text.length) {
    const next = text.slice(position).search(/[$\\]/);
    if (next < 0) break;
    result += text.slice(position, position + next);
    position += next;
    const found = openingAt(text, position);
    if (!found) {
      result += text[position++];
      continue;
    }
    const from = position + found.length;
    const end = text[position] === '$' ? findEndMarkerPos(text, found.close, from) : text.indexOf(found.close, from);
    // Nothing closes this one: the rest is left as it is.
    if (end < 0) break;
    result += joinLines(text.slice(position, end + found.close.length));
    position = end + found.close.length;
  }
  if (showTimeLog) console.log(`=> checkFormula: ${Date.now() - begun}ms`);
  return result + text.slice(position);
}
