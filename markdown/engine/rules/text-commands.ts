import type { InlineRule, InlineState, RenderRule } from '../framework';
import { findEndMarker } from '../scan/braces';
import { parseContent, renderInlineContent } from './text-commands-content';

// Any other command that begins with "text" is tried as \text: it needs a brace, and symbols have none.
const command = /^\\(textit|textbf|texttt|text)[ \t\n]*/;

function pushStyled(state: InlineState, kind: string, start: number, content: string): void {
  const end = start + content.length;
  Object.assign(state.push(`${kind}_open`, '', 0), { inlinePos: { start: state.pos, end: start }, nextPos: start });
  const children = parseContent(state, content.trim());
  Object.assign(state.push(kind, '', 0), { content, children, inlinePos: { start, end }, nextPos: end });
  state.push(`${kind}_close`, '', 0);
}

/** \textbf, \textit, \texttt and \text. */
export const textTypes: InlineRule = (state, silent) => {
  const { src, pos } = state;
  if (src[pos] !== '\\') return false;
  const match = command.exec(src.slice(pos));
  if (!match) return false;
  const openedAt = pos + match[0].length;
  const group = findEndMarker(src, openedAt);
  if (!group.res || group.content === undefined) return false;
  if (!silent) pushStyled(state, match[1] === 'text' ? 'text_latex' : match[1], openedAt + 1, group.content);
  state.pos = group.nextPos as number;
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
