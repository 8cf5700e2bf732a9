import { findEndMarker } from '../../engine/scan/braces';

const blanks = /\s*/y;

/** The texts of the brace groups that stand one after the other from a position on; undefined when there are fewer. */
export function readGroups(text: string, from: number, count: number): { groups: string[]; end: number } | undefined {
  const groups: string[] = [];
  let end = from;
  while (groups.length < count) {
    blanks.lastIndex = end;
    blanks.test(text);
    const group = findEndMarker(text, blanks.lastIndex);
    if (!group.res) return undefined;
    groups.push(group.content ?? '');
    end = group.nextPos as number;
  }
  return { groups, end };
}

/** Cuts a text at a separator. A brace group stays whole, as `{a \\ b}` is one line in LaTeX too. */
export function splitOutsideGroups(text: string, separator: '&' | '\\\\'): string[] {
  const parts: string[] = [];
  let start = 0;
  for (let pos = 0; pos < text.length; ) {
    if (text.startsWith(separator, pos)) {
      parts.push(text.slice(start, pos));
      pos += separator.length;
      start = pos;
    } else if (text[pos] === '\\') pos += 2;
    else pos = (text[pos] === '{' && findEndMarker(text, pos).nextPos) || pos + 1;
  }
  parts.push(text.slice(start));
  return parts;
}
