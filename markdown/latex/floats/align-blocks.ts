import type { BlockRule, BlockState } from '../../engine/framework';
import { lineText } from '../../engine/rules/document-lines';
import { beginningsOn } from '../environments';
import { guarded } from '../guarded';
import { StatePushDiv, StatePushTabularBlock } from '../tabular/push-blocks';
import { readBody } from './body';
import { StatePushIncludeGraphics } from './graphics';
import { pushWithSurroundings } from './surroundings';

export const alignments = ['center', 'left', 'right'];

/** A stretch of a body with its alignment. */
export interface Part {
  content: string;
  align: string;
}

const begin = /\\begin\s*\{(center|left|right)\}/g;
const end = /\\end\s*\{(?:center|left|right)\}/g;

/** Cuts a body at the alignment environments in it. An environment ends at the next end marker, whichever of the three it names. */
export function SeparateInlineBlocksBeginAlign(text: string, align: string): Part[] {
  const parts: Part[] = [];
  let done = 0;
  for (;;) {
    begin.lastIndex = done;
    const opener = begin.exec(text);
    end.lastIndex = begin.lastIndex;
    const closer = opener && end.exec(text);
    if (!closer) break;
    const content = text.slice(begin.lastIndex, closer.index).trim();
    parts.push({ content: text.slice(done, opener.index), align }, { content, align: opener[1] });
    done = end.lastIndex;
  }
  return [...parts, { content: text.slice(done), align }].filter(({ content }) => content.trim());
}

/** Pushes the body of an environment, or a part of one: its tables, else its images with the text around them. */
export function pushAligned(state: BlockState, [startLine, endLine]: [number, number], { content, align }: Part): void {
  if (StatePushTabularBlock(state, startLine, endLine, content, align)) return;
  if (!StatePushIncludeGraphics(state, content, align, [startLine, endLine])) StatePushDiv(state, startLine, endLine, content);
}

/** \begin{center}, and likewise left and right. */
export const BeginAlign: BlockRule = guarded('BeginAlign', (state, startLine, endLine, silent) => {
  if (!lineText(state, startLine).startsWith('\\')) return false;
  const opener = beginningsOn(state, startLine).find(({ name }) => alignments.includes(name));
  const closer = opener?.nextEnd;
  if (!closer || closer.line >= endLine) return false;
  if (silent) return true;
  pushWithSurroundings(state, opener, closer, endLine, (map) => {
    const open = state.push('paragraph_open', 'div', 1);
    open.map = map;
    open.attrs = [
      ['class', 'center'],
      ['style', `text-align: ${opener.name}`],
    ];
    pushAligned(state, map, { content: readBody(state, opener, closer).text, align: opener.name });
    state.push('paragraph_close', 'div', -1);
  });
  return true;
});
