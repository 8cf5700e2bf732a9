import { Change } from '@codemirror/merge';

const isLetter = (character = '') => /[\p{L}\p{N}]/u.test(character);

function wordStart(text: string, at: number, stop: number): number {
  let start = at;
  while (start > stop && isLetter(text[start - 1])) start--;
  return start;
}
function wordEnd(text: string, at: number, stop: number): number {
  let end = at;
  while (end < stop && isLetter(text[end])) end++;
  return end;
}

/**
 * Lets changes begin and end between words. Where much was rewritten the comparison finds single letters that stayed, and
 * half words can't be read. Pure insertions and deletions stay as they are: there a part of a word is what has changed.
 */
export function withWholeWords(changes: readonly Change[], older: string, newer: string): Change[] {
  const whole: Change[] = [];
  for (const [index, { fromA, toA, fromB, toB }] of changes.entries()) {
    const last = whole.at(-1);
    const isReplaced = fromA < toA && fromB < toB;
    const beginsInWord = isReplaced && (isLetter(older[fromA]) || isLetter(newer[fromB]));
    const endsInWord = isReplaced && (isLetter(older[toA - 1]) || isLetter(newer[toB - 1]));
    const start = beginsInWord ? wordStart(older, fromA, last?.toA ?? 0) : fromA;
    const end = endsInWord ? wordEnd(older, toA, changes[index + 1]?.fromA ?? older.length) : toA;
    const endB = toB + (end - toA);
    if (last?.toA === start) whole.splice(-1, 1, new Change(last.fromA, end, last.fromB, endB));
    else whole.push(new Change(start, end, fromB - (fromA - start), endB));
  }
  return whole;
}
