import { type InlineRule, type InlineState, Token } from '../../engine/framework';
import { parseContent } from '../../engine/rules/text-commands-content';
import { findEndMarker } from '../../engine/scan/braces';
import { type FootnoteArgument, placeOfText, readFootnoteArgument, readNumber, skipBlanks } from './argument';
import {
  addFootnote,
  addFootnoteToListForBlFootnotetext,
  addFootnoteToListForFootnote,
  addFootnoteToListForFootnotetext,
} from './registry';

function nameEnd({ src, pos }: InlineState, command: string): number | undefined {
  const end = pos + command.length;
  return src.startsWith(command, pos) && !/[a-zA-Z]/.test(src[end] ?? '') ? end : undefined;
}

/** Parses the text of a note. Notes within notes without end stay text. */
function parseNote(state: InlineState, { content }: FootnoteArgument): Token[] {
  const tokens = parseContent(state, content);
  return tokens.length || !content ? tokens : [Object.assign(new Token('text', '', 0), { content })];
}

/** A command with an argument. The token that it pushes notes where its text stands. */
function noteRule(command: string, push: (state: InlineState, argument: FootnoteArgument) => Token): InlineRule {
  return (state, silent) => {
    const from = nameEnd(state, command);
    const argument = from === undefined ? undefined : readFootnoteArgument(state.src, from);
    if (!argument) return false;
    if (!silent) push(state, argument).inlinePos = placeOfText(argument.end, argument.content);
    state.pos = argument.end;
    return true;
  };
}

/** \footnote[number]{text}. A note within the text comes first. */
export const latex_footnote = noteRule('\\footnote', (state, argument) => {
  const tokens = parseNote(state, argument);
  const latex = state.src.slice(state.pos, argument.end);
  const token = Object.assign(state.push('qmd_footnote_ref', '', 0), { latex });
  addFootnoteToListForFootnote(state, token, tokens, argument.content, argument.numbered);
  return token;
});

const footnotetext = noteRule('\\footnotetext', (state, argument) => {
  const { content, numbered } = argument;
  const children = parseNote(state, argument);
  const token = Object.assign(state.push('footnotetext', '', 0), { content, children });
  addFootnoteToListForFootnotetext(state, token, children, content, numbered);
  return token;
});
const blfootnotetext = noteRule('\\blfootnotetext', (state, argument) => {
  const { content } = argument;
  const children = parseNote(state, argument);
  const token = Object.assign(state.push('blfootnotetext', '', 0), { content, children });
  addFootnoteToListForBlFootnotetext(state, token, children, content);
  return token;
});

/** \footnotetext[number]{text} for the last mark, and \blfootnotetext{text} without any. */
export const latex_footnotetext: InlineRule = (state, silent) => footnotetext(state, silent) || blfootnotetext(state, silent);

/** \footnotemark[number]: a number whose text is given elsewhere. */
export const latex_footnotemark: InlineRule = (state, silent) => {
  const { src, pos } = state;
  const from = nameEnd(state, '\\footnotemark');
  if (from === undefined) return false;
  const behindBlanks = skipBlanks(src, from);
  const number = readNumber(src, behindBlanks);
  if (!number) return false;
  const option = src.slice(behindBlanks, number.end);
  const group = findEndMarker(src, number.end);
  if (src[number.end] === '{' && !group.res && option) return false;
  // The blanks behind a bare name belong to it, as in LaTeX; those behind a number part the mark from the next word.
  const end = group.nextPos ?? behindBlanks + option.trimEnd().length;
  if (!silent) {
    const token = Object.assign(state.push('qmd_footnote_ref', '', 0), { latex: src.slice(pos, end) });
    addFootnote(state, token, 'footnotemark', { numbered: number.numbered });
  }
  state.pos = end;
  return true;
};
