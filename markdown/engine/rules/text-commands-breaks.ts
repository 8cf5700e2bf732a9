import type { InlineRule, InlineState, RenderRule } from '../framework';
import { nextIndexOf } from '../scan/next-index';
import { isSpace } from '../text';

/** \dotfill: a row of dots up to the end of the line, drawn by the style sheet. */
export const dotfill: InlineRule = (state, silent) => {
  if (!state.src.startsWith('\\dotfill', state.pos)) return false;
  if (!silent) Object.assign(state.push('dotfill', '', 0), { content: '', children: [] });
  state.pos += '\\dotfill'.length;
  return true;
};

// `\\[2pt]` is a line break, whatever formula may follow.
const length = /^\\\\\[\s*-?[\d.]+\s*(?:ex|pt|em|px|cm|mm|in)\s*\]/;
const closing: Record<string, string> = { '(': '\\\\)', '[': '\\\\]' };

/** Whether a formula in doubled backslashes begins here. */
function opensFormula({ src, pos }: InlineState): boolean {
  const close = closing[src[pos + 2]];
  return !!close && !length.test(src.slice(pos, pos + 40)) && nextIndexOf(src, close, pos + 3) >= 0;
}

/** `\\` as a line break, where a heading has asked for it. */
export const doubleSlashToSoftBreak: InlineRule = (state, silent) => {
  const { src, pos, env } = state;
  if (!env?.doubleSlashToSoftBreak || !src.startsWith('\\\\', pos) || opensFormula(state)) return false;
  if (!silent) Object.assign(state.push('softbreak', 'br', 0), { doubleSlashToSoftBreak: true, inlinePos: { start: pos, end: pos + 1 } });
  state.pos += 2;
  return true;
};

/** A line break that is a blank, as the lines of an author have them. */
export const newlineToSpace: InlineRule = (state, silent) => {
  const { src } = state;
  if (src[state.pos] !== '\n' || !state.env?.newlineToSpace) return false;
  if (!silent) {
    let end = state.pending.length;
    while (state.pending[end - 1] === ' ') end--;
    state.pending = state.pending.slice(0, end);
  }
  const token = silent ? undefined : state.push('flatNewLine', '', 0);
  do state.pos++;
  while (isSpace(src.charCodeAt(state.pos)));
  if (token) Object.assign(token, { nextPos: state.pos });
  return true;
};

export const breakRenderers: Record<string, RenderRule> = {
  dotfill: () => '&nbsp;<span class="dotfill" aria-hidden="true"></span>',
  flatNewLine: () => ' ',
};
