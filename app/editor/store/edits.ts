import type { ChangeSet, Text } from '@codemirror/state';

/** One changed place of the text. */
export interface EditorChange {
  /** Where it is now, from 0. */
  line: number;
  /** The text of that line before and after. */
  lines: [before: string, now: string];
  /** No line was added, taken away or joined to another. */
  isWithinLine: boolean;
}

export function convertChanges(changes: ChangeSet, before: Text, now: Text): EditorChange[] {
  const places: EditorChange[] = [];
  changes.iterChanges((fromBefore, toBefore, fromNow, toNow) => {
    const [old, line] = [before.lineAt(fromBefore), now.lineAt(fromNow)];
    places.push({ line: line.number - 1, lines: [old.text, line.text], isWithinLine: toBefore <= old.to && toNow <= line.to });
  });
  return places;
}

/** What shows in other blocks too: numbers, declarations, footnotes, and everything that a later line closes. */
const farReaching = [
  /\\(begin|end|\[|\]|tag|label|setcounter|newtheorem|theoremstyle|qedsymbol|footnote|(new|renew|provide)command|DeclareMath|def|let)/,
  /\$\$|```|~~~|\[\^/,
  /^ {0,3}\[[^\]]+\]:/,
  /<[a-z!/]/i,
];

/** Whether other blocks may look different after the change. What was deleted counts as much as what was written. */
export const reachesBeyondItsBlock = ({ lines, isWithinLine }: EditorChange): boolean =>
  !isWithinLine || farReaching.some((pattern) => lines.some((line) => pattern.test(line)));
