import type { InlineRule } from '../../engine/framework';

// Blanks may stand anywhere, even inside the names.
const spaced = (word: string) => [...word].map((letter) => `\\${letter}`.replace(/\\(?=\w)/, '')).join('\\s*');
const geometryPackage = new RegExp(`\\\\\\s*${spaced('usepackage')}\\s*\\[([^\\]\\\\]+)\\]\\s*\\{\\s*${spaced('geometry')}\\s*\\}`, 'y');

/** Page margins. Other packages mean nothing here. */
export const usepackage: InlineRule = (state, silent) => {
  if (state.src[state.pos] !== '\\') return false;
  geometryPackage.lastIndex = state.pos;
  const match = geometryPackage.exec(state.src);
  const options = match?.[1].replace(/\s/g, '');
  if (!match || !options) return false;
  const end = state.pos + match[0].length;
  if (!silent) {
    const token = state.push('usepackage_geometry', 'geometry', 0);
    token.content = options;
    token.hidden = true;
    Object.assign(token, { inlinePos: { start: state.pos, end } });
  }
  state.pos = end;
  return true;
};
