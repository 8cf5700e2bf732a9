import type { BlockState } from '../framework';
import { eachMarker, findEndMarker } from '../scan/braces';
import { type LineLevels, staysOpen } from './document-levels';
import { lineText, pushText } from './document-lines';

/** The braced argument of a command that stands alone; it may go on over several lines. */
export interface LinesArgument {
  content: string;
  lastLine: number;
  /** Where the closing brace stands in its line. */
  closedAt: number;
  /** What stands behind the closing brace. */
  rest: string;
}

function braceLevels(text: string): LineLevels {
  const levels = { lowest: 0, total: 0 };
  eachMarker(text, 0, '{', '}', (_pos, opens) => {
    levels.total += opens ? 1 : -1;
    levels.lowest = Math.min(levels.lowest, levels.total);
    return false;
  });
  return levels;
}

/** Reads the argument that opens at an offset of a line. An empty line ends the search: the brace was never closed. */
export function readArgument(state: BlockState, startLine: number, endLine: number, openedAt: number): LinesArgument | undefined {
  const firstLine = lineText(state, startLine);
  if (firstLine[openedAt] !== '{') return undefined;
  let group = findEndMarker(firstLine, openedAt);
  const levelsOf = (line: number) => (state.isEmpty(line) ? undefined : braceLevels(lineText(state, line)));
  if (!group.res && staysOpen(state, 'braces', startLine, endLine, group.openBrackets ?? 1, levelsOf)) return undefined;

  let line = startLine;
  let text = firstLine;
  let content = group.content ?? '';
  while (!group.res) {
    line++;
    if (line >= endLine) return undefined;
    text = lineText(state, line);
    group = findEndMarker(text, -1, '{', '}', true, group.openBrackets);
    content += (content && ' ') + group.content;
  }
  const closedAt = group.endPos as number;
  return { content, lastLine: line, closedAt, rest: text.slice(closedAt + 1) };
}

/** Text behind a closing brace goes on after the block, without a paragraph of its own. */
export function pushRest(state: BlockState, { rest, lastLine }: LinesArgument): void {
  if (rest.trim()) pushText(state, rest, [lastLine, lastLine + 1]);
}
