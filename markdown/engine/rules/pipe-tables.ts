import type { BlockRule, BlockState } from '../framework';
import { findNextLine } from '../scan/next-line';

const lineText = (state: BlockState, line: number) => state.src.slice(state.bMarks[line] + state.tShift[line], state.eMarks[line]);
const isSeparator = (text: string) => {
  const cells = text.trim().replace(/^\|/, '').replace(/\|$/, '');
  return text.trim() === '|' || cells.split('|').every((cell) => /^\s*:?(?:-+|=+):?\+?\s*$/.test(cell));
};

/** The line after the last one that can belong to a table: rows, single blank lines between them, a caption at the end. */
function lastCandidate(state: BlockState, from: number, endLine: number): number {
  let line = from;
  while (line < endLine && lineText(state, line).includes('|')) {
    line++;
    if (line < endLine && state.isEmpty(line)) line++;
  }
  return line < endLine && lineText(state, line).startsWith('[') ? line + 1 : line;
}

/** Reads a table by itself: the plugin pads its longer cells with all lines before them. */
function readAlone(table: BlockRule, state: BlockState, startLine: number, endLine: number, silent: boolean): boolean {
  const text = state.getLines(startLine, endLine, state.blkIndent, false);
  const alone: BlockState = new state.md.block.State(text, state.md, state.env, []);
  if (!table(alone, 0, alone.lineMax, silent)) return false;
  if (silent) return true;
  for (const token of alone.tokens) {
    token.level += state.level;
    if (token.map) token.map = [token.map[0] + startLine, token.map[1] + startLine];
    state.tokens.push(token);
  }
  state.line = startLine + alone.line;
  return true;
}

/**
 * Asks the table plugin only where a table can begin: rows with "|", or a caption, down to a line of dashes. The plugin reads
 * on from every line that holds a "|", which takes for ever in text with many of them and no table.
 */
export const onlyWhereTablesBegin =
  (table: BlockRule): BlockRule =>
  (state, startLine, endLine, silent) => {
    const first = lineText(state, startLine);
    if (!first.includes('|') && !first.startsWith('[')) return false;
    const separator = findNextLine(state, 'table separator', startLine + 1, endLine, (line) => {
      const text = lineText(state, line);
      return !text.includes('|') || (state.sCount[line] - state.blkIndent < 4 && isSeparator(text));
    });
    if (separator >= endLine || !lineText(state, separator).includes('|')) return false;
    return readAlone(table, state, startLine, lastCandidate(state, separator, endLine), silent);
  };
