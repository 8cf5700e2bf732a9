import type { BlockRule, BlockState } from '../framework';
import { lineText } from './document-lines';
import { findInRun } from './paragraph-end';

function underlineOf(state: BlockState, line: number): string | undefined {
  const indent = state.sCount[line];
  if (indent < state.blkIndent || indent - state.blkIndent > 3) return undefined;
  return lineText(state, line)
    .match(/^(?:(=)=*|(-)-*)[ \t]*$/)
    ?.slice(1)
    .find(Boolean);
}

/** A formula that is still open: its "=" on a line of its own underlines nothing. */
function opensFormula(text: string): boolean {
  const count = (marker: string) => text.split(marker).length - 1;
  return count('$$') % 2 === 1 || count('\\[') > count('\\]') || count('\\begin{') > count('\\end{');
}

/** Text over a line of "=" or "-". */
export const underlinedHeading: BlockRule = (state, startLine, endLine) => {
  if (startLine + 1 >= endLine || state.isEmpty(startLine + 1) || state.sCount[startLine] - state.blkIndent >= 4) return false;
  const isUnderline = (line: number) => !!underlineOf(state, line);
  const line = findInRun(state, startLine + 1, endLine, 'paragraph', isUnderline);
  const markup = line < endLine && !state.isEmpty(line) ? underlineOf(state, line) : undefined;
  if (!markup) return false;
  const content = state.getLines(startLine, line, state.blkIndent, false).trim();
  if (opensFormula(content)) return false;

  const tag = markup === '=' ? 'h1' : 'h2';
  state.line = line + 1;
  const open = state.push('heading_open', tag, 1);
  open.markup = markup;
  open.map = [startLine, state.line];
  const inline = state.push('inline', '', 0);
  inline.content = content;
  inline.map = [startLine, line];
  inline.children = [];
  state.push('heading_close', tag, -1).markup = markup;
  return true;
};
