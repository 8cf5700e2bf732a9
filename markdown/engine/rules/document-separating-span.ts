import type { BlockRule } from '../framework';
import { markerBeginTagSpan, markerCloseTagSpan, reSpan } from '../scan/patterns';
import { lineText, pushText } from './document-lines';

/**
 * Spans at the start of a line, which mark positions in converted documents. What stands behind them is read as a line of its own,
 * so that a heading there stays one. The rule reports success on the same line: the block parser then reads its rest.
 */
export const separatingSpan: BlockRule = (state, startLine, _endLine, silent) => {
  let found = false;
  for (;;) {
    const line = lineText(state, startLine);
    const end = markerBeginTagSpan.test(line) ? markerCloseTagSpan.exec(line) : null;
    if (!end) return found;
    if (silent) return true;
    const length = end.index + end[0].length;
    const piece = line.slice(0, length + line.slice(length).search(/[^ ]|$/));
    if (!reSpan.test(piece)) return found;
    const start = state.bMarks[startLine] + state.tShift[startLine];
    pushText(state, piece, [startLine, startLine + 1]);
    state.bMarks[startLine] = start + piece.length;
    state.tShift[startLine] = 0;
    found = true;
  }
};
