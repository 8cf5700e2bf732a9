import type { InlineRule } from '../../engine/framework';
import { findEndMarkerPos } from './end-marker';
import { pushFormula } from './formula-token';

const isBlank = (character: string) => character === ' ' || character === '\t' || character === '\n';

/** Formulas between dollars. Prices stay text: "$5 and $6". */
export const simpleMath: InlineRule = (state, silent) => {
  const { src, pos: start } = state;
  if (src[start] !== '$') return false;
  const marker = src[start + 1] === '$' ? '$$' : '$';
  const contentStart = start + marker.length;
  if (marker === '$$' ? src[contentStart] === '$' : isBlank(src[contentStart])) return false;

  const contentEnd = findEndMarkerPos(src, marker, contentStart);
  if (contentEnd < 0) return false;
  const end = contentEnd + marker.length;
  if (marker === '$' && (isBlank(src[contentEnd - 1]) || /\d/.test(src[end] ?? ''))) return false;

  if (!silent) {
    const type = marker === '$' ? 'inline_math' : 'display_math';
    pushFormula(state, { type, start, end, contentStart, contentEnd, markup: marker });
  }
  state.pos = end;
  return true;
};
