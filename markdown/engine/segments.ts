import type { Parser, Token } from './framework';
import { mathTokenTypes } from './scan/patterns';
import { renderText } from './text-memory';

/** Rendered HTML and its top-level blocks as pairs of offsets, without gaps. */
export interface HtmlSegments {
  content: string;
  map: [start: number, end: number][];
}

const standalone = ['hr', 'html_block', 'fence', 'code_block'];
const blockFormulas = mathTokenTypes.filter((type) => type !== 'inline_math');

const firstTypeIn = (token: Token | undefined): string => {
  const first: Token | undefined = token?.children?.[0];
  return first?.firstType ?? first?.type ?? '';
};

/** A formula at the start of a list item brings its own block; a paragraph around it would push it below the item's marker. */
const beginsItemWithFormula = (tokens: Token[], opening: number): boolean =>
  tokens[opening]?.type === 'paragraph_open' &&
  tokens[opening - 1]?.type === 'list_item_open' &&
  blockFormulas.includes(firstTypeIn(tokens[opening + 1]));

/** One top-level token as HTML. */
export function renderToken(parser: Parser, tokens: Token[], index: number, env: object): string {
  const { renderer, options } = parser;
  const token = tokens[index];
  if (token.type === 'inline') return renderText(parser, token, env);
  const rule = renderer.rules[token.type];
  return rule ? rule(tokens, index, options, env, renderer) : renderer.renderToken(tokens, index, options);
}

function renderInSegment(parser: Parser, tokens: Token[], index: number, env: object): string {
  if (beginsItemWithFormula(tokens, index)) return '<span>&nbsp</span>';
  if (tokens[index].type === 'paragraph_close' && beginsItemWithFormula(tokens, index - 2)) return '';
  return renderToken(parser, tokens, index, env);
}

/** Renders all tokens and notes where each top-level block stands. */
export function renderSegments(parser: Parser, tokens: Token[], env: object, render = renderInSegment): HtmlSegments {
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
    const html = render(parser, tokens, index, env);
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
