import type { BlockRule, BlockState } from '../../engine/framework';
import { lineText } from '../../engine/rules/document-lines';
import { pushBody } from '../copy-tokens';
import { beginningsOn, isBlockEnvironment, linesBetween } from '../environments';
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

const markers = /\\(begin|end)\s*\{([^{}]*)\}/g;

/**
 * Cuts a body at the alignment environments in it. They may begin and end with different names of the three. One within another
 * environment, such as the cell of a table, is left to that.
 */
export function SeparateInlineBlocksBeginAlign(text: string, align: string): Part[] {
  const parts: Part[] = [];
  let done = 0;
  let others = 0;
  const open: { name: string; start: number; end: number }[] = [];
  for (const { 0: marker, 1: command, 2: name, index: start } of text.matchAll(markers)) {
    const end = start + marker.length;
    if (!alignments.includes(name)) others += command === 'begin' ? 1 : -1;
    else if (others > 0) continue;
    else if (command === 'begin') open.push({ name, start, end });
    else {
      const opener = open.pop();
      if (!opener || open.length > 0) continue;
      parts.push({ content: text.slice(done, opener.start), align }, { content: text.slice(opener.end, start).trim(), align: opener.name });
      done = end;
    }
  }
  return [...parts, { content: text.slice(done), align }].filter(({ content }) => content.trim());
}

/** Pushes the body of an environment, or a part of one: its tables, else its images with the text around them. */
export function pushAligned(state: BlockState, [startLine, endLine]: [number, number], { content, align }: Part): void {
  if (StatePushTabularBlock(state, startLine, endLine, content, align)) return;
  if (!StatePushIncludeGraphics(state, content, align, [startLine, endLine])) StatePushDiv(state, startLine, endLine, content);
}

/** Whether a body holds floats, lists and the like, which are blocks of their own wherever they stand. */
const holdsBlocks = (text: string): boolean =>
  [...text.matchAll(markers)].some(([, , name]) => name !== 'tabular' && !alignments.includes(name) && isBlockEnvironment(name));

/** \begin{center}, and likewise left and right. */
export const BeginAlign: BlockRule = guarded('BeginAlign', (state, startLine, endLine, silent) => {
  if (!lineText(state, startLine).startsWith('\\')) return false;
  const opener = beginningsOn(state, startLine).find(({ name }) => alignments.includes(name));
  const closer = opener?.balancedEnd ?? opener?.nextEnd;
  if (!opener || !closer || closer.line >= endLine) return false;
  if (silent) return true;
  pushWithSurroundings(state, opener, closer, endLine, (map) => {
    const open = state.push('paragraph_open', 'div', 1);
    open.map = map;
    open.attrs = [
      ['class', 'center'],
      ['style', `text-align: ${opener.name}`],
    ];
    const { text } = readBody(state, opener, closer);
    if (holdsBlocks(text)) pushBody(state, linesBetween(state, opener, closer));
    else for (const part of SeparateInlineBlocksBeginAlign(text, opener.name)) pushAligned(state, map, part);
    state.push('paragraph_close', 'div', -1);
  });
  return true;
});
