import { type BlockRule, optionsOf, type Token } from '../framework';
import { findFenceEnd, readFence } from './fence-lines';
import { getSeparatingSpanFromString, removeSeparatingSpanFromContent, type SeparatingSpan } from './separating-spans';

/** Code between fences, in text with the marks of the PDF viewer: they stand before lines, the closing one too. */
export const fenceBlock: BlockRule = (state, startLine, endLine, silent) => {
  const fence = readFence(state, startLine);
  if (!fence || silent) return !!fence;

  const previewUuid = optionsOf(state.md).previewUuid ?? '';
  let spans: SeparatingSpan[] = [];
  const { line, closed } = findFenceEnd(state, fence, startLine, endLine, (rest) => {
    spans = getSeparatingSpanFromString(rest, 0, [], previewUuid);
    return rest.length === (spans.at(-1)?.nextPos ?? 0);
  });

  const contentFull = state.getLines(startLine + 1, line, state.sCount[startLine], true);
  state.line = line + (closed ? 1 : 0);
  const token: Token = state.push('fence', 'code', 0);
  Object.assign(token, removeSeparatingSpanFromContent(contentFull, previewUuid), { contentFull, ...fence });
  token.map = [startLine, state.line];
  for (const { content } of closed ? spans : []) {
    const span: Token = state.push('inline', '', 0);
    span.content = content;
    span.children = [];
  }
  return true;
};
