import type { BlockState } from '../engine/framework';
import { lineText } from '../engine/rules/document-lines';
import { interrupts } from '../engine/rules/paragraph-end';
import { findNextLine } from '../engine/scan/next-line';

const listBegin = /\\begin\s*\{(?:enumerate|itemize)\}/;

/** Whether a line ends the paragraph before it: it is empty, or a block of Markdown or LaTeX begins there. */
function endsParagraph(state: BlockState, line: number, endLine: number): boolean {
  if (state.isEmpty(line) || listBegin.test(lineText(state, line)) || interrupts(state, line, endLine, 'paragraph')) return true;
  if (state.sCount[line] - state.blkIndent > 3) return false;
  return state.md.block.ruler.getRules('newTheoremBlock').some((rule) => rule(state, line, endLine, true));
}

/** The first line from a given one on that a paragraph can't go on with. */
export function findParagraphEnd(state: BlockState, from: number, endLine: number): number {
  const { parentType } = state;
  state.parentType = 'paragraph';
  const end = findNextLine(state, 'end of a paragraph', from, endLine, (line) => endsParagraph(state, line, endLine));
  state.parentType = parentType;
  return end;
}
