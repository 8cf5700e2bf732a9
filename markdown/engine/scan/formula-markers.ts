import { isEscaped } from './escapes';
import { endTag } from './markers';
import { rememberRecent } from './recent';

/** The text between single backticks and the text around it, each joined. */
const splitAtBackticks = rememberRecent((text: string) => {
  let inside = '';
  let outside = '';
  let pos = 0;
  for (let open = text.indexOf('`'); open >= 0; open = text.indexOf('`', pos)) {
    if (isEscaped(text, open)) {
      outside += text.slice(pos, open + 1);
      pos = open + 1;
      continue;
    }
    outside += text.slice(pos, open);
    pos = open + 1;
    const close = text.indexOf('`', pos);
    if (close < 0) break;
    inside += text.slice(pos, close);
    pos = close + 1;
  }
  return { inside, outside: outside + text.slice(pos) };
});

/** False only for a marker that stands between backticks and nowhere else. */
export function isNotBackticked(text: string, marker: string): boolean {
  if (!text.includes('`')) return true;
  const { inside, outside } = splitAtBackticks(text);
  return !inside.includes(marker) || outside.includes(marker);
}

export const includesSimpleMathTag = (text: string, marker = '$$'): boolean => text.includes(marker) && isNotBackticked(text, marker);

function firstNotBackticked(text: string, pattern: RegExp, gap: number): RegExpExecArray | undefined {
  const search = new RegExp(pattern.source, `${pattern.flags.replace(/[gy]/g, '')}g`);
  const refused = new Set<string>();
  for (let match = search.exec(text); match; match = search.exec(text)) {
    if (!refused.has(match[0]) && isNotBackticked(text, match[0])) return match;
    refused.add(match[0]);
    search.lastIndex = match.index + Math.max(match[0].length + gap, 1);
  }
  return undefined;
}

export const includesMultiMathTag = (text: string, pattern: RegExp): boolean => !!firstNotBackticked(text, pattern, 1);

/** The pattern of the end marker that belongs to the first begin marker outside backticks. */
export function includesMultiMathBeginTag(text: string, pattern: RegExp): RegExp | undefined {
  const match = firstNotBackticked(text, pattern, 0);
  if (!match) return undefined;
  if (match[0] === '\\[' || match[0] === '[') return /\\\]/;
  if (match[0] === '\\(' || match[0] === '(') return /\\\)/;
  return match[1] ? endTag(match[1]) : undefined;
}
