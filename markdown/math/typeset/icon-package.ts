import { Configuration } from 'mathjax-full/js/input/tex/Configuration.js';
import { CommandMap } from 'mathjax-full/js/input/tex/SymbolMap.js';
import * as TexErrorModule from 'mathjax-full/js/input/tex/TexError.js';
import type TexParser from 'mathjax-full/js/input/tex/TexParser.js';
import { findIcon, missingIcon } from '../icons/find-icon';
import { defaultOf } from './default-export';

const TexError = defaultOf(TexErrorModule);

/** The box around an icon: its width, and for a digit the border that makes it one. */
function boxOf({ icon, color, isSquared }: ReturnType<typeof findIcon>): Record<string, string> {
  const colored: Record<string, string> = color ? { color } : {};
  if (!isSquared) return { width: (icon && 'width' in icon && icon.width) || '+0.5ex', ...colored };
  const border = `border: 1px solid${color ? ` ${color}` : ''}`;
  return { height: '+0.1em', depth: '+0.1em', lspace: '+0.1em', width: '+0.3em', style: border, ...colored };
}

const IconMethods = {
  Icon(parser: TexParser, name: string): void {
    const argument = parser.GetArgument(name).trim();
    const result = argument ? findIcon(argument, true) : null;
    if (!result?.name) {
      parser.Push(parser.create('token', 'mtext', {}, ''));
      return;
    }
    if (!result.icon) throw new TexError('MultipleIconProperty', missingIcon(argument));
    const symbol = parser.create('token', 'mtext', {}, result.icon.symbol);
    parser.Push(parser.create('node', 'mpadded', [symbol], boxOf(result)));
  },
};

/** \icon in formulas. */
new CommandMap('icon', { icon: 'Icon' }, IconMethods as unknown as ConstructorParameters<typeof CommandMap>[2]);
Configuration.create('icon', { handler: { macro: ['icon'] } });
