import type { BlockRule, BlockState, Token } from '../../engine/framework';
import { pushText } from '../../engine/rules/document-lines';
import { findNextLine } from '../../engine/scan/next-line';
import { codeSpans } from '../code';
import { within, withoutIndentation } from '../copy-tokens';
import { linesBetween, type SourceLines } from '../environments';
import { guarded } from '../guarded';
import { findParagraphEnd } from '../paragraph-end';
import { readFootnoteArgument } from './argument';

type Command = 'footnote' | 'footnotetext' | 'blfootnotetext';
const command = /\\(footnote|footnotetext|blfootnotetext)(?![a-zA-Z])/g;

/** A note whose text goes on below the line on which it begins. Places count in the source. */
interface LongNote {
  command: Command;
  numbered?: string;
  line: number;
  start: number;
  text: SourceLines;
  endLine: number;
  end: number;
}

function longNotesOn(state: BlockState, line: number): LongNote[] {
  const { src, bMarks, eMarks } = state;
  const text = src.slice(bMarks[line], eMarks[line]);
  if (!text.includes('footnote')) return [];
  const codeAt = codeSpans(text);
  const notes: LongNote[] = [];
  for (const { 0: name, 1: kind, index } of text.matchAll(command)) {
    const start = bMarks[line] + index;
    const argument = codeAt(index) ? undefined : readFootnoteArgument(src, start + name.length);
    if (!argument || argument.end <= eMarks[line]) continue;
    let endLine = line;
    while (eMarks[endLine] < argument.end) endLine++;
    const textStart = argument.end - 1 - argument.content.length;
    const end = { name, line: endLine, start: argument.end - 1, end: argument.end };
    const { numbered } = argument;
    const content = linesBetween(state, { line, end: textStart }, end);
    notes.push({ command: kind as Command, numbered, line, start, text: content, endLine, end: argument.end });
  }
  return notes;
}

/** The text of a note as blocks, unless it is a single paragraph: then it can stay in the text around it. */
function parseNote(state: BlockState, { text }: LongNote): Token[] | undefined {
  const tokens: Token[] = [];
  within(() => state.md.block.parse(withoutIndentation(text.lines).join('\n'), state.md, state.env, tokens));
  if (tokens.length <= 3 && (!tokens.length || tokens[0].type === 'paragraph_open')) return undefined;
  // In the list of notes they stand for no line of the document.
  for (const token of tokens) token.map = null;
  return tokens;
}

interface Piece {
  note?: LongNote;
  blocks?: Token[];
  text: string;
}

/** Cuts a paragraph at the notes that hold blocks. It goes on behind each of them, until a line ends it. */
function cutParagraph(state: BlockState, startLine: number, endLine: number): { pieces: Piece[]; end: number } {
  const { bMarks, tShift, eMarks } = state;
  const pieces: Piece[] = [];
  let from = { line: startLine, end: bMarks[startLine] + tShift[startLine] };
  const takeText = (to: { line: number; start: number }) => {
    const { lines, firstLine } = linesBetween(state, from, { name: '', ...to, end: to.start });
    pieces.push({ text: (firstLine > from.line ? '\n' : '') + lines.join('\n') });
  };
  let end = findParagraphEnd(state, startLine + 1, endLine);
  let reached = from.end;
  for (let line = startLine; line < end; ) {
    const note = longNotesOn(state, line).find(({ start }) => start >= reached);
    if (!note) {
      line++;
      continue;
    }
    const blocks = parseNote(state, note);
    if (blocks) {
      takeText(note);
      pieces.push({ note, blocks, text: note.text.lines.join('\n') });
      from = { line: note.endLine, end: note.end };
    }
    reached = note.end;
    line = note.endLine;
    end = Math.max(end, findParagraphEnd(state, line + 1, endLine));
  }
  takeText({ line: end - 1, start: eMarks[end - 1] });
  return { pieces, end };
}

/** A paragraph with notes that run over several paragraphs themselves, or hold lists and other blocks. */
const paragraphWithNotes = (name: string, commands: Command[]): BlockRule =>
  guarded(name, (state, startLine, endLine) => {
    const first = findNextLine(state, name, startLine, endLine, (line) => {
      return state.isEmpty(line) || longNotesOn(state, line).some((note) => commands.includes(note.command));
    });
    if (first === endLine || state.isEmpty(first) || first >= findParagraphEnd(state, startLine + 1, endLine)) return false;
    const { pieces, end } = cutParagraph(state, startLine, endLine);
    if (pieces.length === 1) return false;

    const map: [number, number] = [startLine, end];
    const showsSomething = pieces.some(({ note, text }) => (note ? note.command === 'footnote' : text.trim()));
    if (showsSomething) state.push('paragraph_open', 'div', 1).map = map;
    pieces.forEach(({ note, blocks, text }, i) => {
      if (note) Object.assign(state.push(`${note.command}_latex`, '', 0), { content: text, children: blocks, numbered: note.numbered });
      else if (text.trim()) pushText(state, text, map, { firstBreakToSpace: i > 0, lastBreakToSpace: i < pieces.length - 1 });
    });
    if (showsSomething) state.push('paragraph_close', 'div', -1);
    state.line = end;
    return true;
  });

export const latex_footnote_block = paragraphWithNotes('latex_footnote_block', ['footnote']);
export const latex_footnotetext_block = paragraphWithNotes('latex_footnotetext_block', ['footnotetext', 'blfootnotetext']);
