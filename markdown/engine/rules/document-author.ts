import { type InlineRule, type InlineState, optionsOf, type RenderRule, Token } from '../framework';
import { getSpacesFromLeft } from '../text';
import { parseContent, readCommand, renderInlineContent } from './text-commands-content';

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
  const group = readCommand(state, /^\\(author)/);
  if (!group) return false;
  const { start, content, nextPos } = group;
  if (!silent) {
    const token = Object.assign(state.push('author', '', 0), {
      content,
      children: columns(state, content),
      inlinePos: { start: state.pos, end: nextPos, start_content: start, end_content: nextPos - 1 },
    });
    if (optionsOf(state.md).forDocx) token.attrSet('style', docxStyles.author);
  }
  state.pos = nextPos;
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
