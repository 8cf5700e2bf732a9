import { findEndMarker } from '../../engine/scan/braces';

/**
 * The text without blanks around it and without the braces around all of it: `{{a}}` is `a`, while `{a} or {b}` keeps its braces,
 * since the first one doesn't close at the last.
 */
export function getContent(text: string): string {
  let start = 0;
  let end = text.length;
  const skipBlanks = () => {
    while (start < end && !text[start].trim()) start++;
    while (end > start && !text[end - 1].trim()) end--;
  };
  skipBlanks();
  while (text[start] === '{' && text[end - 1] === '}' && findEndMarker(text, start).nextPos === end) {
    start++;
    end--;
    skipBlanks();
  }
  return text.slice(start, end);
}
