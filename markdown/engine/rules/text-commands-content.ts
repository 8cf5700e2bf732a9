import { escapeHtml, type InlineState, type Renderer, type Token } from '../framework';
import type { ParserOptions } from '../options';
import { isMathInText } from '../tokens';

// Each command parses its argument anew, on the stack of the one around it.
const deepest = 100;
let depth = 0;

/** Parses what stands in a command. Commands in commands without end stay text: they would exhaust the stack and blank the page. */
export function parseContent(state: InlineState, text: string): Token[] {
  const children: Token[] = [];
  depth++;
  try {
    if (depth <= deepest) state.md.inline.parse(text, state.md, state.env, children);
  } finally {
    depth--;
  }
  return children;
}

/** Renders what stands in a command. Word sets formulas in running text differently, so they are marked for it. */
export function renderInlineContent(token: Token, options: ParserOptions, env: unknown, renderer: Renderer): string {
  const { children, content } = token;
  if (!children?.length) return escapeHtml(content);
  children.forEach((child, i) => {
    if (isMathInText(children, i, options)) child.attrSet('data-math-in-text', 'true');
  });
  return renderer.renderInline(children, options, env);
}
