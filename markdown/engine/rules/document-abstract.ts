import type { BlockRule, BlockState } from '../framework';
import { endMark, lineText, pushText, startMark } from './document-lines';

const begin = '\\begin{abstract}';
const end = '\\end{abstract}';

/** A stretch of lines: the text from an offset of its first line on. */
interface Piece {
  content: string;
  firstLine: number;
  lastLine: number;
  offset: number;
  endOffset: number;
}

/** The paragraphs of a row of lines: blank lines stand between them. */
function paragraphs(lines: { text: string; line: number; offset: number }[]): Piece[] {
  const pieces: Piece[] = [];
  let isNew = true;
  for (const { text, line, offset } of lines) {
    const trimmed = text.trim();
    if (!trimmed) {
      isNew = true;
      continue;
    }
    const start = offset + text.length - text.trimStart().length;
    const endOffset = start + trimmed.length;
    const last = pieces[pieces.length - 1];
    if (isNew) pieces.push({ content: trimmed, firstLine: line, lastLine: line, offset: start, endOffset });
    else Object.assign(last, { content: `${last.content} ${trimmed}`, lastLine: line, endOffset });
    isNew = false;
  }
  return pieces;
}

function pushPiece(state: BlockState, { content, firstLine, lastLine, offset, endOffset }: Piece, qmd_type?: string): void {
  pushText(state, content, [firstLine, lastLine + 1], {
    bMarks: startMark(state, firstLine, offset),
    eMarks: endMark(state, firstLine, lastLine, endOffset),
    ...(qmd_type && { qmd_type }),
  });
}

function pushAbstract(state: BlockState, map: [number, number], pieces: Piece[]): void {
  const open = Object.assign(state.push('paragraph_open', 'div', 1), { map, qmd_type: 'abstract' });
  open.attrs = [
    ['class', 'abstract'],
    ['style', 'width: 80%; margin: 0 auto 1em auto; font-size: .9em;'],
  ];
  const heading = Object.assign(state.push('heading_open', 'h4', 1), { markup: '####', qmd_type: 'abstract_title' });
  heading.attrs = [
    ['id', 'abstract_head'],
    ['class', 'abstract_head'],
    ['style', 'text-align: center;'],
  ];
  state.push('text', '', 0).content = 'Abstract';
  state.push('heading_close', 'h4', -1);
  for (const piece of pieces) {
    state.push('paragraph_open', 'p', 1).attrs = [['style', 'text-indent: 1em;']];
    pushPiece(state, piece, 'abstract_content');
    state.push('paragraph_close', 'p', -1);
  }
  state.push('paragraph_close', 'div', -1);
}

/** The abstract of an article. It ends at its closing marker only: blank lines part its paragraphs. */
export const abstractBlock: BlockRule = (state, startLine, endLine, silent) => {
  const firstLine = lineText(state, startLine);
  const beginsAt = firstLine.indexOf(begin);
  if (beginsAt < 0) return false;
  if (silent) return true;

  const lines = [{ text: firstLine.slice(beginsAt + begin.length), line: startLine, offset: beginsAt + begin.length }];
  let line = startLine + 1;
  let closing = -1;
  for (; line < endLine; line++) {
    const text = lineText(state, line);
    closing = text.indexOf(end);
    if (closing >= 0) break;
    if (text.includes(begin)) return false;
    lines.push({ text, line, offset: 0 });
  }
  if (closing < 0) return false;
  const lastLine = lineText(state, line);
  lines.push({ text: lastLine.slice(0, closing), line, offset: 0 });

  // What stands before the marker on its line belongs to the document, not to the abstract.
  for (const piece of paragraphs([{ text: firstLine.slice(0, beginsAt), line: startLine, offset: 0 }])) {
    state.push('paragraph_open', 'div', 1).map = [startLine, startLine + 1];
    pushPiece(state, piece);
    state.push('paragraph_close', 'div', -1);
  }
  pushAbstract(state, [startLine, line + 1], paragraphs(lines));
  const rest = lastLine.slice(closing + end.length);
  if (rest.trim())
    pushPiece(state, { content: rest, firstLine: line, lastLine: line, offset: closing + end.length, endOffset: lastLine.length });
  state.line = line + 1;
  return true;
};
