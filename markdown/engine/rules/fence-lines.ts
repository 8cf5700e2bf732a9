import type { BlockState } from '../framework';
import { lineText } from './document-lines';

/** The line that opens a block between fences. */
export interface Fence {
  /** Its run of three or more markers; at least as many close the block. */
  markup: string;
  info: string;
}

const isIndentedAsCode = ({ sCount, blkIndent }: BlockState, line: number) => sCount[line] - blkIndent >= 4;

export function readFence(state: BlockState, line: number): Fence | undefined {
  const [, markup, info] = (!isIndentedAsCode(state, line) && /^(`{3,}(?!.*`)|~{3,})(.*)$/s.exec(lineText(state, line))) || [];
  return markup ? { markup, info } : undefined;
}

/**
 * The line that closes a fence, or the first one that it doesn't reach: text that is indented less ends the list item that the
 * block stands in. What may stand behind the closing markers is the caller's to say.
 */
export function findFenceEnd(
  state: BlockState,
  { markup }: Fence,
  startLine: number,
  endLine: number,
  canEndWith: (rest: string) => boolean,
): { line: number; closed: boolean } {
  for (let line = startLine + 1; line < endLine; line++) {
    const text = lineText(state, line);
    if (text && state.sCount[line] < state.blkIndent) return { line, closed: false };
    if (!text.startsWith(markup) || isIndentedAsCode(state, line)) continue;
    let end = markup.length;
    while (text[end] === markup[0]) end++;
    if (canEndWith(text.slice(end).trimStart())) return { line, closed: true };
  }
  return { line: endLine, closed: false };
}
