import { type InlineRule, type InlineState, optionsOf, type RenderRule, Token } from '../framework';
import { findEndMarker } from '../scan/braces';
import { getSpacesFromLeft } from '../text';
import { parseContent, renderInlineContent } from './text-commands-content';

const docxStyles = {
  author: 'text-align: center; margin: 0 auto; display: flex; justify-content: center; flex-wrap: wrap;',
  column: 'min-width: 30%; max-width: 50%; padding: 0 7px;',
  item: ' display: block; text-align: center;',
};

/** Cuts a text at each separator. Each piece keeps where the next one begins. */
function split(text: string, separator: string): { text: string; nextPos: number }[] {
  const pieces = text.split(separator);
  let pos = 0;
  return pieces.map((piece, i) => {
    pos += piece.length + (i < pieces.length - 1 ? separator.length : 0);
    return { text: piece, nextPos: pos };
  });
}

const makeToken = (type: string, text: string, nextPos: number, children: Token[]) =>
  Object.assign(new Token(type, '', 0), { content: text.trim(), nextPos, children });

/** A line break inside an author's line is a blank. */
function parseItem(state: InlineState, text: string): Token[] {
  state.env.newlineToSpace = true;
  try {
    return parseContent(state, text.trim());
  } finally {
    state.env.newlineToSpace = false;
  }
}

const columns = (state: InlineState, content: string) =>
  split(content, '\\and').map((column) => {
    const items = split(column.text, '\\\\').map(({ text, nextPos }) =>
      Object.assign(makeToken('author_item', text, nextPos, parseItem(state, text)), {
        offsetLeft: text.trim() ? getSpacesFromLeft(text) : 0,
      }),
    );
    return makeToken('author_column', column.text, column.nextPos, items);
  });

/** \author: columns parted by \and, lines by a double backslash. */
export const textAuthor: InlineRule = (state, silent) => {
  const { src, pos } = state;
  if (!src.startsWith('\\author{', pos)) return false;
  const start_content = pos + '\\author{'.length;
  const group = findEndMarker(src, start_content - 1);
  if (!group.res || group.content === undefined) return false;
  if (!silent) {
    const token = Object.assign(state.push('author', '', 0), {
      content: group.content,
      children: columns(state, group.content),
      inlinePos: { start: pos, end: group.nextPos, start_content, end_content: group.endPos },
    });
    if (optionsOf(state.md).forDocx) token.attrSet('style', docxStyles.author);
  }
  state.pos = group.nextPos as number;
  return true;
};

export const authorRenderers: Record<string, RenderRule> = {
  author: (tokens, index, options, env, renderer) => {
    const style = options.forDocx ? renderer.renderAttrs(tokens[index]) : '';
    return `<div class="author"${style}>\n          ${renderInlineContent(tokens[index], options, env, renderer)}\n        </div>`;
  },
  author_column: (tokens, index, options, env, renderer) => {
    const style = options.forDocx ? ` style="${docxStyles.column}"` : '';
    return `<p${style}>${renderInlineContent(tokens[index], options, env, renderer)}</p>`;
  },
  author_item: (tokens, index, options, env, renderer) => {
    const style = options.forDocx ? ` style="${docxStyles.item}"` : '';
    return `<span${style}>${renderInlineContent(tokens[index], options, env, renderer)}</span>`;
  },
};
