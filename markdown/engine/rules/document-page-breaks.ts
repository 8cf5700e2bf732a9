import { type BlockRule, type InlineRule, optionsOf, type RenderRule } from '../framework';
import { endMark, lineText, pushText, startMark } from './document-lines';

const command = /^\\(?:pagebreak|clearpage|newpage)/;

export const pageBreaksBlock: BlockRule = (state, startLine, _endLine, silent) => {
  const line = lineText(state, startLine);
  const match = command.exec(line);
  if (!match) return false;
  if (silent) return true;

  const length = match[0].length;
  const rest = line.slice(length);
  const map: [number, number] = [startLine, startLine + 1];
  const isShown = !!rest.trim() || !!optionsOf(state.md).showPageBreaks;
  if (isShown) state.push('paragraph_open', 'div', 1).map = map;
  Object.assign(state.push('pagebreak', '', 0), {
    content: '',
    children: [],
    map,
    bMarks: startMark(state, startLine),
    eMarks: rest ? endMark(state, startLine, startLine, length) : 0,
  });
  if (rest.trim()) pushText(state, rest, map, { bMarks: startMark(state, startLine, length) });
  if (isShown) state.push('paragraph_close', 'div', -1);
  state.line = startLine + 1;
  return true;
};

export const pageBreaks: InlineRule = (state, silent) => {
  if (state.src[state.pos] !== '\\') return false;
  const match = command.exec(state.src.slice(state.pos, state.pos + 10));
  if (!match) return false;
  if (!silent) Object.assign(state.push('pagebreak', '', 0), { content: '', children: [] });
  state.pos += match[0].length;
  return true;
};

const rule = '<hr style="flex-grow:1; border:0; border-top:0.025rem solid #999; margin:auto" />';
const label = '<span style="padding-left:0.5rem; padding-right:0.5rem; color:#999;">Page Break</span>';
const visibleBreak = `<div class="page-break d-flex" style="display:flex; font-size:0.9rem;">${rule}${label}${rule}</div>`;

export const pageBreakRenderers: Record<string, RenderRule> = {
  pagebreak: (_tokens, _index, { showPageBreaks }) => (showPageBreaks ? visibleBreak : ''),
};
