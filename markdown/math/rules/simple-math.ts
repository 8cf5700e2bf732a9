import type { InlineRule } from '../../engine/framework';
import { findEndMarkerPos, isBetweenDollars } from './end-marker';
import { pushFormula } from './formula-token';

/** Formulas between dollars. */
export const simpleMath: InlineRule = (state, silent) => {
  const { src, pos: start } = state;
  if (src[start] !== '$') return false;
  const marker = src[start + 1] === '$' ? '$$' : '$';
  const contentStart = start + marker.length;
  if (marker === '$$' && src[contentStart] === '$') return false;

  const contentEnd = findEndMarkerPos(src, marker, contentStart);
  if (contentEnd < 0) return false;
  const end = contentEnd + marker.length;
  if (marker === '$' && !isBetweenDollars(src, contentStart, contentEnd)) return false;

  if (!silent) {
    const type = marker === '$' ? 'inline_math' : 'display_math';
    pushFormula(state, { type, start, end, contentStart, contentEnd, markup: marker });
  }
  state.pos = end;
  return true;
};
