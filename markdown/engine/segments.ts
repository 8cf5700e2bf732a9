import type { Parser, Token } from './framework';
import { mathTokenTypes } from './scan/patterns';

/** Rendered HTML and its top-level blocks as pairs of offsets, without gaps. */
export interface HtmlSegments {
  content: string;
  map: [start: number, end: number][];
}

const standalone = ['hr', 'html_block', 'fence', 'code_block'];
const blockFormulas = mathTokenTypes.filter((type) => type !== 'inline_math');

function renderToken(parser: Parser, tokens: Token[], index: number, env: object): string {
  const { renderer, options } = parser;
  const token = tokens[index];
  if (token.type === 'inline') return renderer.renderInline(token.children ?? [], options, env);
  const rule = renderer.rules[token.type];
  if (!rule) return renderer.renderToken(tokens, index, options);
  const next = tokens[index + 1];
  // A formula that begins a list item brings its own block; a paragraph's opening tag would push it below the marker.
  const beginsItem = token.type === 'paragraph_open' && tokens[index - 1]?.type === 'list_item_open' && next?.type === 'inline';
  if (beginsItem && blockFormulas.includes(next.children?.[0]?.type ?? '')) return '<span>&nbsp</span>';
  return rule(tokens, index, options, env, renderer);
}

/** Renders all tokens and notes where each top-level block stands. */
export function renderSegments(parser: Parser, tokens: Token[], env: object): HtmlSegments {
  const segments: HtmlSegments = { content: '', map: [] };
  let group = '';
  let awaited: { type: string; level: number } | undefined;
  const close = (html: string) => {
    const start = segments.content.length;
    segments.content += html;
    segments.map.push([start, segments.content.length]);
  };
  const closeGroup = () => {
    close(group);
    group = '';
    awaited = undefined;
  };

  tokens.forEach((token, index) => {
    const html = renderToken(parser, tokens, index, env);
    if (awaited) {
      group += html;
      if (token.type === awaited.type && token.level === awaited.level) closeGroup();
    } else if (token.type.endsWith('_open')) {
      awaited = { type: token.type.replace('open', 'close'), level: token.level };
      group += html;
    } else if (standalone.includes(token.type)) {
      if (group) closeGroup();
      close(html);
    } else {
      group += html;
    }
  });
  if (group) closeGroup();
  return segments;
}
