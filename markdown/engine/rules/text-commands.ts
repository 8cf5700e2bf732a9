import type { InlineRule, RenderRule } from '../framework';
import { findEndMarker } from '../scan/braces';
import { parseContent, renderInlineContent } from './text-commands-content';

// Any other command that begins with "text" is tried as \text: it needs a brace, and symbols have none.
const command = /^\\(textit|textbf|texttt|text)[ \t\n]*/;

/** \textbf, \textit, \texttt and \text. */
export const textTypes: InlineRule = (state, silent) => {
  const { src, pos } = state;
  if (src[pos] !== '\\') return false;
  const match = command.exec(src.slice(pos));
  if (!match) return false;
  const group = findEndMarker(src, pos + match[0].length);
  if (!group.res || group.content === undefined || group.endPos === undefined) return false;
  state.pos = group.endPos + 1;
  if (silent) return true;

  const kind = match[1] === 'text' ? 'text_latex' : match[1];
  const start = pos + match[0].length + 1;
  Object.assign(state.push(`${kind}_open`, '', 0), { inlinePos: { start: pos, end: start }, nextPos: start });
  Object.assign(state.push(kind, '', 0), {
    content: group.content,
    children: parseContent(state, group.content.trim()),
    inlinePos: { start, end: group.endPos },
    nextPos: group.endPos,
  });
  state.push(`${kind}_close`, '', 0);
  return true;
};

const renderContent: RenderRule = (tokens, index, options, env, renderer) => renderInlineContent(tokens[index], options, env, renderer);

export const textStyleRenderers: Record<string, RenderRule> = {
  textbf_open: () => '<strong>',
  textbf: renderContent,
  textbf_close: () => '</strong>',
  textit_open: () => '<em>',
  textit: renderContent,
  textit_close: () => '</em>',
  texttt_open: (tokens, index, _options, _env, renderer) => `<code${renderer.renderAttrs(tokens[index])}>`,
  texttt: renderContent,
  texttt_close: () => '</code>',
  text_latex_open: () => '',
  text_latex: renderContent,
  text_latex_close: () => '',
};
