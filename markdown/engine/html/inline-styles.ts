import { escapeHtml, type Parser, type RenderRule } from '../framework';

const quoteStyle =
  'margin-top: 0; margin-right: 0; margin-bottom: 1em; margin-left: 0; page-break-inside: avoid; color: #666; padding-left: 3em; border-left: .5em solid #eee;';

const renderQuote: RenderRule = (tokens, index, options, _env, renderer) => {
  tokens[index].attrJoin('style', quoteStyle);
  return renderer.renderToken(tokens, index, options);
};

/** Word drops a blank at the start of a piece of text. */
const renderText: RenderRule = (tokens, index) => {
  const { content } = tokens[index];
  return /^[ \t]/.test(content) ? `&nbsp;${escapeHtml(content.slice(1))}` : escapeHtml(content);
};

/** What Word needs as inline styles, since it reads no style sheet. */
export function injectInlineStyles(parser: Parser): Parser {
  Object.assign(parser.renderer.rules, { blockquote_open: renderQuote, text: renderText });
  return parser;
}
