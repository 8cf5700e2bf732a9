import { unescapeAll } from '../framework';

export interface LinkDestination {
  ok: boolean;
  /** Where the text after the destination begins. */
  pos: number;
  lines: number;
  str: string;
}

const failed: LinkDestination = { ok: false, pos: 0, lines: 0, str: '' };
const found = (text: string, start: number, end: number, pos = end): LinkDestination => ({
  ok: true,
  pos,
  lines: 0,
  str: unescapeAll(text.slice(start, end)),
});

/** Reads a link destination that may hold blanks up to its file extension: names of files often do. */
export function parseLinkDestination(text: string, pos: number, max: number): LinkDestination {
  if (text[pos] === '<') {
    for (let i = pos + 1; i < max; i++) {
      if (text[i] === '\n') break;
      if (text[i] === '>') return found(text, pos + 1, i, i + 1);
      if (text[i] === '\\' && i + 1 < max) i++;
    }
    return { ...failed };
  }
  let depth = 0;
  let extension = false;
  let previous = '';
  let end = pos;
  for (; end < max; end++) {
    const char = text[end];
    const code = char.charCodeAt(0);
    if ((char === ' ' && extension) || code < 32 || code === 127) break;
    if (char === '\\' && end + 1 < max) {
      end++;
      continue;
    }
    if (char === '.' && previous && previous !== '.' && previous !== '/') extension = true;
    if (char === '(') depth++;
    if (char === ')' && depth-- === 0) {
      depth = 0;
      break;
    }
    previous = char;
  }
  return end === pos || depth !== 0 ? { ...failed } : found(text, pos, end);
}
