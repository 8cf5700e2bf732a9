import type { RenderRule } from '../framework';

// The empty span lets slides tell a break from a new paragraph.
const lineBreak = (options: Record<string, unknown>) =>
  `${options.xhtmlOut ? '<br />' : '<br>'}${options.forPptx ? '<span class="br-break"></span>' : ''}\n`;

export const softBreak: RenderRule = (tokens, index, options: Record<string, unknown>) => {
  if (tokens[index - 1]?.hidden) return '';
  const token = tokens[index] as (typeof tokens)[number] & { showSpace?: boolean; showLineBreak?: boolean };
  if (token.hidden) return token.showSpace ? ' ' : token.showLineBreak ? '\n' : '';
  return options.breaks ? lineBreak(options) : '\n';
};

export const hardBreak: RenderRule = (tokens, index, options: Record<string, unknown>) =>
  tokens[index - 1]?.hidden ? '' : lineBreak(options);
