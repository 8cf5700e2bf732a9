import type { BlockRule, BlockState } from '../framework';
import { findNextLine } from '../scan/next-line';

const lineText = (state: BlockState, line: number) => state.src.slice(state.bMarks[line] + state.tShift[line], state.eMarks[line]);
const isSeparator = (text: string) => {
  const cells = text.trim().replace(/^\|/, '').replace(/\|$/, '');
  return text.trim() === '|' || cells.split('|').every((cell) => /^\s*:?(?:-+|=+):?\+?\s*$/.test(cell));
};

/**
 * Asks the table plugin only where a table can begin: rows with "|", or a caption, down to a line of dashes. The plugin reads
 * on from every line that holds a "|", which takes for ever in text with many of them and no table.
 */
export const onlyWhereTablesBegin =
  (table: BlockRule): BlockRule =>
  (state, startLine, endLine, silent) => {
    const first = lineText(state, startLine);
    if (!first.includes('|') && !first.startsWith('[')) return false;
    const end = findNextLine(state, 'table separator', startLine + 1, endLine, (line) => {
      const text = lineText(state, line);
      return !text.includes('|') || (state.sCount[line] - state.blkIndent < 4 && isSeparator(text));
    });
    const separator = end < endLine ? lineText(state, end) : '';
    return separator.includes('|') && table(state, startLine, endLine, silent);
  };
