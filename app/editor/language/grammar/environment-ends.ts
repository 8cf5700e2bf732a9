import type { BlockContext } from '@lezer/markdown';
import { beginTag, endTag, findOpenCloseTags, findOpenCloseTagsMathEnvironment } from 'markdown/scan';
import { linesAhead } from './read-ahead';

/** The marker that ends an environment, and its place in the document. */
export interface Closing {
  from: number;
  text: string;
}

/** The first marker behind a place. An empty line ends a formula, as in the preview, and no environment. */
export function firstClosing(cx: BlockContext, marker: string, place: number): Closing | undefined {
  for (const { from, text } of linesAhead(cx)) {
    const at = text.indexOf(marker, place - from);
    if (at >= 0) return { from: from + at, text: marker };
    if (!text && marker === '\\]') return undefined;
  }
  return undefined;
}

/**
 * The end marker that belongs to the begin marker on this line, where environments of one name stand within each other. Unless
 * it is on the same line, all lines are read up to an empty one, and the last end marker counts.
 */
export function countedClosing(cx: BlockContext, name: string, skipsCode: boolean): Closing | undefined {
  const [begin, end] = [beginTag(name, true), endTag(name, true)];
  let last: Closing | undefined;
  let open = 0;
  let codeRun = '';
  for (const { from, text } of linesAhead(cx)) {
    if (codeRun && !text.trim()) return undefined;
    if (!text) break;
    const tags = skipsCode
      ? findOpenCloseTags(text, begin, end, codeRun)
      : { ...findOpenCloseTagsMathEnvironment(text, begin, end, false), pending: '' };
    codeRun = tags.pending;
    open += tags.arrOpen.length;
    for (const { posStart, content } of tags.arrClose) {
      last = { from: from + posStart, text: content };
      if (--open === 0) break;
    }
    if (from === cx.lineStart && open === 0) break;
  }
  return last;
}
