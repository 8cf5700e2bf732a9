/** What turns one text into the next: its first `head` and last `tail` characters stay, and `text` comes between them. */
export interface Edit {
  head: number;
  tail: number;
  text: string;
}

const isLead = (text: string, at: number) => (text.charCodeAt(at) & 0xfc00) === 0xd800;

export function editBetween(before: string, after: string): Edit {
  const shorter = Math.min(before.length, after.length);
  let head = 0;
  while (head < shorter && before.charCodeAt(head) === after.charCodeAt(head)) head++;
  let tail = 0;
  while (tail < shorter - head && before.charCodeAt(before.length - 1 - tail) === after.charCodeAt(after.length - 1 - tail)) tail++;
  // Half of a surrogate pair can't be stored: it would come back as another character.
  if (head && isLead(after, head - 1)) head--;
  if (tail && tail < after.length && isLead(after, after.length - tail - 1)) tail--;
  return { head, tail, text: after.slice(head, after.length - tail) };
}

export const applyEdit = (before: string, { head, tail, text }: Edit) => before.slice(0, head) + text + before.slice(before.length - tail);
