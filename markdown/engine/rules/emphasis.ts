import type { InlineState, Parser } from '../framework';
import { marksBesideUnspacedText } from '../scan/unspaced-scripts';

const classes = new WeakMap<object, Parser['inline']['State']>();

/** Lets marks open and close beside Chinese, Japanese and Korean text. */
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
      return { ...found, ...marksBesideUnspacedText(before, behind) };
    }
  }
  classes.set(State, InlineStateOfAnyScript);
  return InlineStateOfAnyScript;
}

export function readEmphasisInAnyScript({ inline }: Parser): void {
  inline.State = besideUnspacedText(inline.State);
}
