import type { BlockState } from '../../engine/framework';
import { fencedCode } from '../code';
import { linesBetween, type Marker } from '../environments';
import { isComment } from '../text/comments';

/** The text of an environment. Its blank lines part no paragraphs and are left out, as comments are. */
export interface Body {
  text: string;
  /** Where in the source a character of the text stands: its line, and its place in that line behind the indentation. */
  placeOf: (offset: number) => { line: number; column: number };
}

export function readBody(state: BlockState, from: Marker | { line: number; end: number }, to: Marker): Body {
  const { lines, firstLine, bMarks } = linesBetween(state, from, to);
  const kept: { line: number; column: number; start: number }[] = [];
  const isCode = fencedCode();
  let text = '';
  lines.forEach((line, i) => {
    const content = line.trimStart();
    if (!content || (!isCode(line) && isComment(line))) return;
    if (text) text += '\n';
    kept.push({ line: firstLine + i, column: i === 0 && bMarks ? bMarks + line.length - content.length : 0, start: text.length });
    text += content;
  });
  return {
    text: text.trimEnd(),
    placeOf(offset) {
      const { line, column, start } = kept.findLast((place) => place.start <= offset) ?? { line: firstLine, column: 0, start: 0 };
      return { line, column: column + offset - start };
    },
  };
}
