import type { BlockState, Token } from '../framework';

/** A line as block rules read it: without its indentation. */
export const lineText = (state: BlockState, line: number): string =>
  state.src.slice(state.bMarks[line] + state.tShift[line], state.eMarks[line]);

/** Where the text of a line begins, counted from the true start of the line: markers of lists and quotes may stand before it. */
const textColumn = (state: BlockState, line: number): number => {
  const start = state.bMarks[line] + state.tShift[line];
  return start - (state.src.lastIndexOf('\n', start - 1) + 1);
};

/** The `bMarks` of a token that begins at an offset of the line's text. Source positions count it from the line's first letter. */
export function startMark(state: BlockState, line: number, offset = 0): number {
  const column = textColumn(state, line);
  const start = state.bMarks[line] + state.tShift[line] - column;
  const indentation = state.src.slice(start, start + column).search(/[^ \t]/);
  return column - (indentation < 0 ? column : indentation) + offset;
}

/** The `eMarks` of a token that ends at an offset of its last line's text. Source positions count it from the end of the line before. */
export const endMark = (state: BlockState, firstLine: number, lastLine: number, offset: number): number =>
  textColumn(state, lastLine) + offset + (lastLine > firstLine ? 1 : 0);

/** Adds text that is parsed with all other running text. It has no paragraph unless the rule opens one. `map`: null if it stands nowhere. */
export const pushText = (state: BlockState, content: string, map: [number, number] | null, fields: object = {}): Token =>
  Object.assign(state.push('inline', '', 0), { content, map, children: [], ...fields });
