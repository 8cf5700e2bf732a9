/** Letters and signs of scripts that put no blanks between words. */
const unspaced = /[\p{scx=Han}\p{scx=Hiragana}\p{scx=Katakana}\p{scx=Hangul}\p{scx=Bopomofo}\u3000-\u303f\uff00-\uffef]/u;

/** Whether a text goes on without a blank on the next line. In Korean, as in most languages, it doesn't. */
export const endsUnspaced = (text: string): boolean => /[\p{Script=Han}\u3000-\u30ff\uff00-\uffef]$/u.test(text);

/**
 * Whether a mark such as ** can open and close between two characters, of which one belongs to Chinese, Japanese or Korean text. Markdown
 * takes a sign between a mark and a letter for a border of words that has its blank on the other side, and these scripts have none:
 * "**注意：**这是" would keep its stars. Nothing where the usual rule holds.
 */
export function marksBesideUnspacedText(before: string, behind: string): { can_open: boolean; can_close: boolean } | undefined {
  if (!unspaced.test(before) && !unspaced.test(behind)) return undefined;
  return { can_open: behind.trim() !== '', can_close: before.trim() !== '' };
}
