import { CommandMap } from 'mathjax-full/js/input/tex/SymbolMap.js';
import * as TexErrorModule from 'mathjax-full/js/input/tex/TexError.js';
import type TexParser from 'mathjax-full/js/input/tex/TexParser.js';
import { defaultOf } from './default-export';
import { sharedDefinitions } from './definitions';

const TexError = defaultOf(TexErrorModule);
const fonts = sharedDefinitions('fonts');
const size = /^[\d. ]+,[\d. ]+$/;

/**
 * \unicode[height,depth][font]{number}. A font given once holds for the character from then on, which the engine's own command
 * remembers for all documents at once.
 */
function Unicode(parser: TexParser, name: string): void {
  let font: string | null = parser.GetBrackets(name);
  if (font && size.test(font)) font = parser.GetBrackets(name);
  const number = parser.GetArgument(name).trim().replace(/^0?x/, '0x');
  if (!/^(?:0x[\da-f]+|\d+)$/i.test(number)) throw new TexError('BadUnicode', 'Argument to \\unicode must be a number');
  const character = String.fromCodePoint(Math.min(Number(number), 0x10ffff));
  if (font) fonts.set(character, font);
  const fontfamily = fonts.get(character) as string | undefined;
  const variant = String(parser.stack.env.font ?? '');
  const style = {
    ...(variant.includes('bold') && { fontweight: 'bold' }),
    ...(/italic|-mathit/.test(variant) && { fontstyle: 'italic' }),
  };
  const attributes = fontfamily ? { fontfamily, ...style } : variant ? { mathvariant: variant } : {};
  const node = parser.create('token', 'mtext', attributes, character);
  node.setProperty('unicode', true);
  parser.Push(node);
}

new CommandMap('dialect-unicode', { unicode: 'Unicode' }, { Unicode } as unknown as ConstructorParameters<typeof CommandMap>[2]);
