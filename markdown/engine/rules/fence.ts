import { type BlockRule, optionsOf, type Token } from '../framework';
import { getSeparatingSpanFromString, removeSeparatingSpanFromContent, type SeparatingSpan } from './separating-spans';

/** Code between fences, in text with the marks of the PDF viewer: they stand before lines, the closing one too. */
export const fenceBlock: BlockRule = (state, startLine, endLine, silent) => {
  const { src, blkIndent, bMarks, tShift, eMarks, sCount } = state;
  const previewUuid = optionsOf(state.md).previewUuid ?? '';
  if (sCount[startLine] - blkIndent >= 4) return false;
  const open = bMarks[startLine] + tShift[startLine];
  const marker = src.charCodeAt(open);
  if (marker !== 0x60 && marker !== 0x7e) return false;
  const infoStart = state.skipChars(open, marker);
  const length = infoStart - open;
  const info = src.slice(infoStart, eMarks[startLine]);
  if (length < 3 || (marker === 0x60 && info.includes('`'))) return false;
  if (silent) return true;

  let line = startLine + 1;
  let closed = false;
  let spans: SeparatingSpan[] = [];
  for (; line < endLine; line++) {
    const start = bMarks[line] + tShift[line];
    if (start < eMarks[line] && sCount[line] < blkIndent) break;
    if (src.charCodeAt(start) !== marker || sCount[line] - blkIndent >= 4) continue;
    const end = state.skipChars(start, marker);
    if (end - start < length) continue;
    const rest = src.slice(state.skipSpaces(end), eMarks[line]);
    spans = getSeparatingSpanFromString(rest, 0, [], previewUuid);
    closed = rest.length === (spans.at(-1)?.nextPos ?? 0);
    if (closed) break;
  }

  const contentFull = state.getLines(startLine + 1, line, sCount[startLine], true);
  state.line = line + (closed ? 1 : 0);
  const token: Token = state.push('fence', 'code', 0);
  Object.assign(token, removeSeparatingSpanFromContent(contentFull, previewUuid), {
    contentFull,
    info,
    markup: src.slice(open, infoStart),
  });
  token.map = [startLine, state.line];
  for (const { content } of closed ? spans : []) {
    const span: Token = state.push('inline', '', 0);
    span.content = content;
    span.children = [];
  }
  return true;
};
