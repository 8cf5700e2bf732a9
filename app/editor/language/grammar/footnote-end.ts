import { findEndMarker, reNumber } from 'markdown/scan';

const blanks = /[ \t\n]*/y;
function afterBlanks(text: string, from: number): number {
  blanks.lastIndex = from;
  blanks.test(text);
  return blanks.lastIndex;
}

/** Where a footnote command ends whose name ends at an offset; undefined when its arguments are not in order. */
export function footnoteEnd(text: string, name: string, nameEnd: number): number | undefined {
  // Only the mark needs no text.
  let end = name === 'footnotemark' ? nameEnd : undefined;
  let pos = afterBlanks(text, nameEnd);
  if (text[pos] === '[') {
    const { content = '', nextPos } = findEndMarker(text, pos, '[', ']');
    if (nextPos === undefined || !(reNumber.test(content) || !content.trim())) return undefined;
    end &&= nextPos;
    pos = afterBlanks(text, nextPos);
  }
  return text[pos] === '{' ? findEndMarker(text, pos).nextPos : end;
}
