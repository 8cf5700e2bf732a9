import { isEscaped } from './escapes';
import { rememberRecent } from './recent';

export interface BacktickRun {
  marker: string;
  posEnd: number;
  /** The text of a closed code span. */
  content?: string;
  /** The run itself when nothing closes it. */
  pending?: string;
}

export interface CodeSpan {
  marker: string;
  posStart: number;
  posEnd: number;
  content: string;
}

/** Reads the run of backticks at a position, and the code span that it opens. An expected run is taken as that span's end. */
export function findBackTick(pos: number, text: string, expectedMarker = ''): BacktickRun | undefined {
  if (text[pos] !== '`') return undefined;
  let start = pos + 1;
  while (text[start] === '`') start++;
  const marker = text.slice(pos, start);
  if (marker === expectedMarker) return { marker, posEnd: start };
  for (let open = text.indexOf(marker, start); open >= 0; ) {
    let end = open + marker.length;
    while (text[end] === '`') end++;
    if (end - open === marker.length) {
      const content = text
        .slice(start, open)
        .replaceAll('\n', ' ')
        .replace(/^ (.+) $/, '$1');
      return { marker, content, posEnd: end };
    }
    open = text.indexOf(marker, end);
  }
  return { marker, posEnd: start, pending: marker };
}

function codeSpansOf(text: string): CodeSpan[] {
  const spans: CodeSpan[] = [];
  let offset = 0;
  // A code span never crosses a blank line.
  for (const chunk of text.split('\n\n')) {
    for (let pos = chunk.indexOf('`'); pos >= 0; ) {
      if (isEscaped(chunk, pos)) {
        pos = chunk.indexOf('`', pos + 1);
        continue;
      }
      const run = findBackTick(pos, chunk);
      if (!run || run.pending) break;
      spans.push({ marker: run.marker, posStart: offset + pos, posEnd: offset + run.posEnd, content: chunk.slice(pos, run.posEnd) });
      pos = chunk.indexOf('`', run.posEnd);
    }
    offset += chunk.length + 2;
  }
  return spans;
}
const rememberedSpans = rememberRecent(codeSpansOf);

export const getInlineCodeListFromString = (text: string): readonly CodeSpan[] => (text?.includes('`') ? rememberedSpans(text) : []);

/** Whether the first match of the pattern lies outside all code spans. */
export function checkTagOutsideInlineCode(text: string, pattern: RegExp): boolean {
  const index = text.search(pattern);
  return index >= 0 && !getInlineCodeListFromString(text).some((span) => span.posStart <= index && index < span.posEnd);
}
