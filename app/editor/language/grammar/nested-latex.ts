import type { BlockContext, Element, InlineContext, MarkdownConfig } from '@lezer/markdown';

/** Holds the place of the LaTeX tree until that is parsed. */
export const nestedLatex = 'NestedLatex';
export const latexMath: MarkdownConfig = { defineNodes: [nestedLatex] };

/** A node whose text is LaTeX. The LaTeX tree hangs below it, so that the node itself stays visible to decorations. */
export function latexElement(cx: BlockContext | InlineContext, name: string, from: number, to: number): Element {
  return cx.elt(name, from, to, from < to ? [cx.elt(nestedLatex, from, to)] : []);
}
