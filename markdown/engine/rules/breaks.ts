import type { RenderRule } from '../framework';
import type { ParserOptions } from '../options';

// The empty span lets slides tell a break from a new paragraph.
const lineBreak = (options: ParserOptions) =>
  `${options.xhtmlOut ? '<br />' : '<br>'}${options.forPptx ? '<span class="br-break"></span>' : ''}\n`;

export const softBreak: RenderRule = (tokens, index, options) => {
  if (tokens[index - 1]?.hidden) return '';
  const token = tokens[index];
  if (token.hidden) return token.showSpace ? ' ' : token.showLineBreak ? '\n' : '';
  return options.breaks ? lineBreak(options) : '\n';
};

export const hardBreak: RenderRule = (tokens, index, options) => (tokens[index - 1]?.hidden ? '' : lineBreak(options));
