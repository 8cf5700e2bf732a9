import { type Input, TreeFragment } from '@lezer/common';

const chunkSize = 1000;

/** The end of the last line before an offset that an empty line follows; the offset itself when there is none. */
function lastBlockEnd(input: Input, from: number, to: number): number {
  for (let end = to; end > from; end -= chunkSize) {
    const start = Math.max(from, end - chunkSize);
    // One more character, so that no pair of line breaks is cut in two.
    const at = input.read(start, Math.min(end + 1, to)).lastIndexOf('\n\n');
    if (at >= 0) return start + at + 1;
  }
  return from;
}

/**
 * How much of an old tree may be kept beside an edit. The parser of Markdown keeps all blocks up to the last blank line, but where
 * an environment ends can depend on all lines up to the next empty one. And front matter is what begins the document now.
 */
export function wholeParagraphs(input: Input, fragments: readonly TreeFragment[]): TreeFragment[] {
  return fragments.flatMap((fragment) => {
    const { tree, offset, openStart, openEnd } = fragment;
    const from = fragment.from === 0 && offset !== 0 ? 1 : fragment.from;
    const to = openEnd ? lastBlockEnd(input, from, fragment.to) : fragment.to;
    return from < to ? new TreeFragment(from, to, tree, offset, openStart, false) : [];
  });
}
