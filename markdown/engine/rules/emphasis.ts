import type { InlineState, Parser } from '../framework';

/** Letters and signs of scripts that put no blanks between words. */
const unspaced = /[\p{scx=Han}\p{scx=Hiragana}\p{scx=Katakana}\p{scx=Hangul}\p{scx=Bopomofo}\u3000-\u303f\uff00-\uffef]/u;

const classes = new WeakMap<object, Parser['inline']['State']>();

/**
 * Lets marks such as ** open and close beside Chinese, Japanese and Korean text. The framework takes a sign between a mark and a letter
 * for a border of words that has its blank on the other side, and these scripts have none: "**注意：**这是" would keep its stars.
 */
function besideUnspacedText(State: Parser['inline']['State']): Parser['inline']['State'] {
  const known = classes.get(State);
  if (known) return known;
  const { scanDelims } = State.prototype;
  class InlineStateOfAnyScript extends State {
    scanDelims(this: InlineState, start: number, canSplitWord: boolean) {
      const found = scanDelims.call(this, start, canSplitWord);
      if (!canSplitWord || (found.can_open && found.can_close)) return found;
      const end = start + found.length;
      const [before, behind] = [this.src.charAt(start - 1) || ' ', end < this.posMax ? this.src.charAt(end) : ' '];
      if (!unspaced.test(before) && !unspaced.test(behind)) return found;
      return { ...found, can_open: behind.trim() !== '', can_close: before.trim() !== '' };
    }
  }
  classes.set(State, InlineStateOfAnyScript);
  return InlineStateOfAnyScript;
}

export function readEmphasisInAnyScript({ inline }: Parser): void {
  inline.State = besideUnspacedText(inline.State);
}
