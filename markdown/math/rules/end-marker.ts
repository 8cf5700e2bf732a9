/** Whether an odd number of backslashes stands before the position: two of them are a line break and escape nothing. */
export function isEscaped(text: string, position: number): boolean {
  let backslashes = 0;
  while (text[position - 1 - backslashes] === '\\') backslashes++;
  return backslashes % 2 === 1;
}

/** The next place of a marker that no backslash escapes, or -1. */
export function findEndMarkerPos(text: string, marker: string, from: number): number {
  let position = text.indexOf(marker, from);
  while (position >= 0 && isEscaped(text, position)) position = text.indexOf(marker, position + 1);
  return position;
}

const loneSign = /^(?:[-+<>=~]|\\[a-zA-Z]+)$/;

/** Whether a text between two dollars is a formula. "$5 and $6" are prices, while no price is a sign alone, as in "p$<$0.05". */
export function isBetweenDollars(text: string, start: number, end: number): boolean {
  if (/[ \t\n]/.test(text[start] + text[end - 1])) return false;
  return !/\d/.test(text[end + 1] ?? '') || loneSign.test(text.slice(start, end));
}
