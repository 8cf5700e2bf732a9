import { getInlineCodeListFromString } from '../../engine/scan/code-spans';
import { singleCurlyBracketPattern, uuidPattern } from '../../engine/scan/patterns';
import { renderState } from '../render-state';
import { findFormulas, type Span } from './formulas';
import { getContent } from './outer-braces';

// A table is cut at `&` and `\\`. Formulas and code may hold both, so they wait here while that is done, each with a short name in
// its place. A name is in braces: it then counts as a group wherever braces are balanced.

const cutOut = renderState(() => ({ texts: new Map<string, string>() }));

const digits = (count: number) => Array.from(crypto.getRandomValues(new Uint8Array(count)), (byte) => (byte & 15).toString(16)).join('');
// The random part is chosen once: a text can't guess it, and thousands of formulas need their names quickly.
const series = `f${digits(8)}-${digits(4)}-4${digits(3)}-a${digits(3)}-`;
let lastId = 0;
export const generateUniqueId = (): string => series + (++lastId).toString(16).padStart(12, '0');

const nameBegin = `{${series}`;

export const restore = (text: string): string =>
  text.includes(nameBegin) ? text.replace(singleCurlyBracketPattern, (name, id) => cutOut.texts.get(id) ?? name) : text;

function cutSpans(text: string, spans: Iterable<Span>): string {
  let rest = '';
  let done = 0;
  for (const { start, end } of spans) {
    const id = generateUniqueId();
    // Code that was cut out of a formula goes back into it: what is kept is always the text as it was written.
    cutOut.texts.set(id, restore(text.slice(start, end)));
    rest += `${text.slice(done, start)}{${id}}`;
    done = end;
  }
  return rest + text.slice(done);
}

export const getSubMath = (text: string): string => cutSpans(text, findFormulas(text));

export const getSubCode = (text: string): string =>
  cutSpans(
    text,
    getInlineCodeListFromString(text).map(({ posStart, posEnd }) => ({ start: posStart, end: posEnd })),
  );

const commandWithArguments = `\\\\[a-zA-Z]+\\*?(?:\\[[^[\\]{}]*\\]|\\{[^{}]*\\}|\\{\\{${uuidPattern}\\}\\})*`;
const inText = new RegExp(`${commandWithArguments}|\\{\\{${uuidPattern}\\}\\}`, 'g');

/**
 * Puts formulas and code back. Braces that hold nothing but a formula are there for the table's sake and go, unless the group is
 * what a command acts on, as in `\textbf{$x$}`.
 */
export function getMathTableContent(text: string): string {
  if (!text.includes(nameBegin)) return getContent(text);
  const withoutBraces = text.replace(inText, (found) => (found.startsWith('{') ? found.slice(1, -1) : found));
  return getContent(restore(withoutBraces));
}
