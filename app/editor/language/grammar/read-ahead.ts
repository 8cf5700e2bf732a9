import type { Input } from '@lezer/common';
import type { BlockContext, Element } from '@lezer/markdown';

/** The parser offers only the next line; this is the text that it reads. */
const inputOf = (cx: BlockContext) => (cx as BlockContext & { input: Input }).input;

/** A line from a place on. */
export function lineFrom(input: Input, from: number): string {
  const chunk = input.chunk(from);
  const end = chunk.indexOf('\n');
  return end < 0 ? chunk : chunk.slice(0, end);
}

/** The lines from the one on which the context stands. It stays there. */
export function* linesAhead(cx: BlockContext): Generator<{ from: number; text: string }> {
  const input = inputOf(cx);
  for (let from = cx.lineStart; from <= input.length; ) {
    const text = lineFrom(input, from);
    yield { from, text };
    from += text.length + 1;
  }
}

export const textBetween = (cx: BlockContext, from: number, to: number) => inputOf(cx).read(from, to);

/** Adds a formula or an environment. What stands behind its end in the same line is text. */
export function addBlock(cx: BlockContext, block: Element): void {
  const { to } = block;
  while (cx.nextLine() && cx.lineStart <= to);
  const rest = textBetween(cx, to, cx.prevLineEnd());
  cx.addElement(block);
  if (rest) cx.addElement(cx.elt('Paragraph', to, to + rest.length, cx.parser.parseInline(rest, to)));
}
