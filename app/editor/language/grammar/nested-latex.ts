import type { BlockContext, Element, InlineContext, MarkdownConfig } from '@lezer/markdown';

/** Holds the place of the LaTeX tree until that is parsed. */
export const nestedLatex = 'NestedLatex';
export const latexMath: MarkdownConfig = { defineNodes: [nestedLatex] };

/** A node whose text is LaTeX. The LaTeX tree hangs below it, so that the node itself stays visible to decorations. */
export function latexElement(cx: BlockContext | InlineContext, name: string, from: number, to: number): Element {
  return cx.elt(name, from, to, from < to ? [cx.elt(nestedLatex, from, to)] : []);
}

export interface BlockContent {
  from: number;
  to: number;
  /** Whether a line break follows the opening marker, and one comes before the closing one. */
  breaks: [boolean, boolean];
}

/** Without the line breaks at its ends: an empty first line would end the formula for the reader of LaTeX. */
export function blockLatexElement(cx: BlockContext, name: string, { from, to, breaks }: BlockContent): Element {
  const inner = [from + Number(breaks[0]), to - Number(breaks[1])];
  const [start, end] = inner[0] < inner[1] ? inner : [from, to];
  return cx.elt(name, from, to, start < end ? [cx.elt(nestedLatex, start, end)] : []);
}
