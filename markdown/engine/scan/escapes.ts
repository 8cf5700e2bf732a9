/** Whether the character at a position is escaped: by an odd number of backslashes, since two are a backslash or a line break. */
export function isEscaped(text: string, pos: number): boolean {
  let start = pos;
  while (text[start - 1] === '\\') start--;
  return (pos - start) % 2 === 1;
}
