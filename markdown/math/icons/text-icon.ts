import type { InlineRule } from '../../engine/framework';
import { nextIndexOf } from '../../engine/scan/next-index';
import { findIcon, missingIcon } from './find-icon';

const command = '\\icon{';
const box = 'border: 1px solid; width: 1em; height: 1em; display: inline-block; text-align: center; line-height: 1em;';

function styleOf({ icon, color, isSquared }: ReturnType<typeof findIcon>): string {
  const declarations = isSquared ? [box] : [];
  if (color) declarations.push(`color: ${color};`);
  if (!isSquared && icon?.name.includes('fa_')) declarations.push('vertical-align: middle;');
  return declarations.join(' ');
}

/** \icon in running text. */
export const inlineQmdIcon: InlineRule = (state, silent) => {
  const { src, pos } = state;
  if (src[pos] !== '\\' || !src.startsWith(command, pos)) return false;
  try {
    const close = nextIndexOf(src, '}', pos);
    if (close < 0) return false;
    if (!silent) {
      const argument = src.slice(pos + command.length, close).trim();
      const result = argument ? findIcon(argument) : null;
      const isMissing = !!result?.name && !result.icon;
      const token = state.push(isMissing ? 'text_error' : result?.icon ? 'text_icon' : 'text', '', 0);
      token.content = isMissing ? missingIcon(argument) : (result?.icon?.symbol ?? '');
      const style = result?.icon ? styleOf(result) : '';
      if (style) token.attrs = [['style', style]];
      // A table's Markdown text writes the command in place of the symbol.
      if (!isMissing) Object.assign(token, { latex: src.slice(pos, close + 1) });
    }
    state.pos = close + 1;
    return true;
  } catch (error) {
    console.log('[ERROR]=>[inlineQmdIcon]=>', error);
    return false;
  }
};
