import { findEndMarker } from '../../engine/scan/braces';

/**
 * The text without the braces around all of it: `{{a}}` is `a`, while `{a} or {b}` keeps its braces, since the first one doesn't
 * close at the last. `once` takes off one pair only; `keepBlanks` leaves the blanks at both ends.
 */
export function getContent(text: string, once = false, keepBlanks = false): string {
  let start = 0;
  let end = text.length;
  const skipBlanks = () => {
    if (keepBlanks) return;
    while (start < end && !text[start].trim()) start++;
    while (end > start && !text[end - 1].trim()) end--;
  };
  skipBlanks();
  while (text[start] === '{' && text[end - 1] === '}' && findEndMarker(text, start).nextPos === end) {
    start++;
    end--;
    skipBlanks();
    if (once) break;
  }
  return text.slice(start, end);
}
