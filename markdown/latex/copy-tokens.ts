import { SetTokensBlockParse } from '../engine/core-inline';
import type { BlockState } from '../engine/framework';
import type { CurrentTag } from '../engine/labels';
import { pushText } from '../engine/rules/document-lines';
import { getSpacesFromLeft } from '../engine/text';

const fence = /^(?:`{3,}|~{3,})/;
const markdownItem = /^(?:[-+*]|\d{1,9}[.)])\s/;

/**
 * The lines of an environment without their indentation, which is layout of the source. Within code and Markdown lists it has a
 * meaning: there only as much is taken off as the first line of the code or the list has.
 */
export function withoutIndentation(lines: string[]): string[] {
  let code: { marker: string; indent: number } | undefined;
  let list: number | undefined;
  return lines.map((line) => {
    const indent = getSpacesFromLeft(line);
    const text = line.slice(indent);
    if (!text) return '';
    if (code) {
      const rest = line.slice(Math.min(indent, code.indent));
      if (text.startsWith(code.marker) && !text.replaceAll(code.marker[0], '').trim()) code = undefined;
      return rest;
    }
    if (markdownItem.test(text) && (list === undefined || indent < list)) list = indent;
    else if (list !== undefined && indent <= list && !markdownItem.test(text)) list = undefined;
    const kept = list === undefined ? text : line.slice(list);
    const [marker] = fence.exec(text) ?? [];
    if (marker) code = { marker, indent: indent - getSpacesFromLeft(kept) };
    return kept;
  });
}

interface Body {
  /** The line on which the text begins, as the state counts. */
  firstLine: number;
  /** Where on that line, when something stands before it. */
  bMarks?: number;
  /** Whether the first paragraph goes on in the line of a title. */
  runsOn?: boolean;
  /** The numbered block that the labels of the body name, unless a block within it has a number of its own. */
  tag?: CurrentTag;
}

// Each level parses its text anew, on the stack of the one around it.
const deepest = 50;
let depth = 0;

/** Parses the text of an environment as blocks, in its place in the document. */
export function pushBody(state: BlockState, lines: string[], { firstLine, bMarks, runsOn, tag }: Body): void {
  const text = withoutIndentation(lines).join('\n');
  if (!text.trim()) return;
  if (depth === deepest) {
    pushText(state, text, [firstLine, firstLine + lines.length]);
    return;
  }
  const { env } = state;
  const { lastTag } = env;
  if (tag) env.lastTag = tag;
  depth++;
  try {
    SetTokensBlockParse(state, text, 0, 0, runsOn, { startLine: firstLine, bMarks });
  } finally {
    depth--;
    // A heading in the body stays the last one.
    if (tag && env.lastTag === tag) env.lastTag = lastTag;
  }
}
