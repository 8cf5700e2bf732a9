import { type CodeSpan, getInlineCodeListFromString } from '../engine/scan/code-spans';

const fence = /^\s*(`{3,}|~{3,})(.*)/;

/** Tells of one line after the other whether it belongs to fenced code, its fences included. */
export function fencedCode(): (line: string) => boolean {
  let open = '';
  return (line) => {
    const [, marker = '', info = ''] = fence.exec(line) ?? [];
    if (open) {
      if (marker.startsWith(open) && !info.trim()) open = '';
      return true;
    }
    // With another backtick behind it, it is code within the line.
    if (!info.includes('`')) open = marker;
    return !!open;
  };
}

/** Tells of places in a text, from left to right, the code span in which each lies. */
export function codeSpans(text: string): (pos: number) => CodeSpan | undefined {
  const spans = getInlineCodeListFromString(text);
  let next = 0;
  return (pos) => {
    while (next < spans.length && spans[next].posEnd <= pos) next++;
    return spans[next]?.posStart <= pos ? spans[next] : undefined;
  };
}
