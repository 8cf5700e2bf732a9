import type { Token } from '../framework';
import type { LineTables } from './parser-overrides';

/** What can stand before the text of a block on its lines. */
const markers = /^(?:[\s>]|(?:[-+*:~]|#{1,6}|\d+[.)]|\[\^[^\]]+\]:)(?=\s))*$/;

/**
 * Where a place in a block's text stands in the document: there each line may begin with an indentation and quote markers.
 * Undefined for a text that doesn't consist of whole lines.
 */
export function linesInSource(
  { type, content, map }: Token,
  src: string,
  { bMarks, eMarks }: LineTables,
): ((place: number) => number) | undefined {
  if (type !== 'inline' || !map) return undefined;
  const lines: { from: number; shift: number }[] = [];
  let from = 0;
  for (const line of content.split('\n')) {
    const start = bMarks[map[0] + lines.length];
    const source = src.slice(start, eMarks[map[0] + lines.length]).trimEnd();
    const text = line.trimEnd();
    const before = source.slice(0, source.length - text.length);
    if (!source.endsWith(text) || !markers.test(before)) return undefined;
    lines.push({ from, shift: start + before.length - from });
    from += line.length + 1;
  }
  // Tokens ask in the order of the text, so the line is the one of the last question or near it.
  let at = 0;
  return (place) => {
    while (lines[at + 1]?.from <= place) at++;
    while (at > 0 && lines[at].from > place) at--;
    return place + lines[at].shift;
  };
}
