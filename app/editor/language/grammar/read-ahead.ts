import type { Input } from '@lezer/common';
import type { BlockContext } from '@lezer/markdown';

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

/** Moves behind the line in which a place is, and gives its text from there on. */
export function moveBehind(cx: BlockContext, place: number): string {
  while (cx.nextLine() && cx.lineStart <= place);
  return textBetween(cx, place, cx.prevLineEnd());
}

export const textBetween = (cx: BlockContext, from: number, to: number) => inputOf(cx).read(from, to);
