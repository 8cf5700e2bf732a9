import { type BlockRule, optionsOf } from '../framework';
import { rememberRecent } from '../scan/recent';

/** Where each svg element of a text ends, by the place where it begins. */
const elementEnds = rememberRecent((text: string) => {
  const ends = new Map<number, number>();
  const open: number[] = [];
  for (const { 0: tag, index } of text.matchAll(/<svg\b[^<>]*>|<\/svg\s*>/g)) {
    if (!tag.startsWith('</')) open.push(index);
    const start = tag.startsWith('</') || tag.endsWith('/>') ? open.pop() : undefined;
    if (start !== undefined) ends.set(start, index + tag.length);
  }
  return ends;
});

/** A drawing that stands as a block of its own. Its markup goes through as it is, to be sanitised like all HTML. */
export const svgBlock: BlockRule = (state, startLine, endLine, silent) => {
  if (!optionsOf(state.md).html || state.sCount[startLine] - state.blkIndent >= 4) return false;
  const start = state.bMarks[startLine] + state.tShift[startLine];
  if (!state.src.startsWith('<svg', start)) return false;
  const end = elementEnds(state.src).get(start);
  if (end === undefined) return false;
  let line = startLine;
  while (line < endLine && state.eMarks[line] < end) line++;
  if (line === endLine || state.src.slice(end, state.eMarks[line]).trim()) return false;
  if (silent) return true;
  state.line = line + 1;
  const token = state.push('html_block', '', 0);
  token.map = [startLine, state.line];
  token.content = state.getLines(startLine, state.line, state.blkIndent, true);
  return true;
};
