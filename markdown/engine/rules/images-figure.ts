import { escapeHtml, type RenderRule, type Token } from '../framework';
import type { ParserOptions } from '../options';

/** The alignment of an image without parameters. */
export const defaultAlign = ({ centerImages }: ParserOptions): string => (centerImages ? 'center' : '');

/** An image that stands by itself, at its place in the line. */
export const renderFigure: RenderRule = (tokens, index, options, _env, renderer) => {
  const token: Token = tokens[index];
  const align = token.attrGet('data-align') ?? defaultAlign(options);
  if (align) token.attrSet('data-align', align);
  const style = align ? ` style="text-align: ${escapeHtml(align)}"` : '';
  return `<figure${style}>${renderer.renderToken(tokens, index, options)}</figure>`;
};
