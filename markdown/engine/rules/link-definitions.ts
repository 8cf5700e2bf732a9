import { type BlockRule, normalizeReference } from '../framework';
import { findInRun } from './paragraph-end';

// A title that goes on over more lines than this is no title.
const mostLines = 50;

/** "[label]: address "title"": where links by name lead. */
export const linkDefinition: BlockRule = (state, startLine, endLine, silent) => {
  const { src, bMarks, tShift, blkIndent, md } = state;
  if (state.sCount[startLine] - blkIndent >= 4 || src[bMarks[startLine] + tShift[startLine]] !== '[') return false;
  const end = Math.min(findInRun(state, startLine + 1, endLine, 'reference'), startLine + mostLines);
  const text = state.getLines(startLine, end, blkIndent, false).trim();
  const { 0: head, 1: name } = text.match(/^\[((?:\\[\s\S]|[^[\]\\])*)\]:\s*/) ?? [];
  const label = name && normalizeReference(name);
  if (!head || !label) return false;

  const target = md.helpers.parseLinkDestination(text, head.length, text.length);
  const href = target.ok ? md.normalizeLink(target.str) : '';
  if (!target.ok || !md.validateLink(href)) return false;

  /** Where the line ends when nothing but blanks follows. */
  const lineEnd = (pos: number) => {
    const blanks = text.slice(pos).match(/^[ \t]*(?=\n|$)/);
    return blanks ? pos + blanks[0].length : -1;
  };
  const titleStart = target.pos + (text.slice(target.pos).match(/^\s*/)?.[0].length ?? 0);
  const title = titleStart > target.pos ? md.helpers.parseLinkTitle(text, titleStart, text.length) : undefined;
  const endWithTitle = title?.ok ? lineEnd(title.pos) : -1;
  const definitionEnd = endWithTitle < 0 ? lineEnd(target.pos) : endWithTitle;
  if (definitionEnd < 0) return false;
  if (silent) return true;

  state.env.references ??= {};
  state.env.references[label] ??= { title: endWithTitle < 0 ? '' : title?.str, href };
  state.line = startLine + text.slice(0, definitionEnd).split('\n').length;
  return true;
};
