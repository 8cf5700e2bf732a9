import type { BlockRule, BlockState } from '../../engine/framework';
import { startMark } from '../../engine/rules/document-lines';
import { beginningsOn, linesBetween, listNames, type Marker, withoutEnvironments } from '../environments';
import { pushWithSurroundings } from '../floats/surroundings';
import { guarded } from '../guarded';
import { beginList } from './commands';
import { ListTokens } from './list-tokens';

function pushList(state: BlockState, begin: Marker, end: Marker): void {
  const list = new ListTokens(state, begin.line);
  list.openList(begin.name as 'itemize' | 'enumerate', begin.line);
  beginList.lastIndex = begin.start;
  const textStart = beginList.test(state.src) ? beginList.lastIndex : begin.end;
  const { lines, firstLine, bMarks } = linesBetween(state, { line: begin.line, end: textStart }, end);
  const ownText = withoutEnvironments(state, begin, end);
  lines.forEach((text, i) => {
    // The line of the end command belongs to the last item only when some of its text does.
    if (i === lines.length - 1 && !text.trim()) return;
    const line = firstLine + i;
    const isFirst = line === begin.line;
    const start = (isFirst ? textStart : state.bMarks[line]) - begin.end;
    const commands = ownText.slice(start, start + text.length);
    list.add({ text, commands }, line, isFirst ? bMarks : startMark(state, line, -state.tShift[line]));
  });
  list.end(end.line);
}

/** The end of a list. One that never closes ends on its first line: a missing command mustn't draw the rest of the document into it. */
function endOf(state: BlockState, { name, line, balancedEnd }: Marker, endLine: number): Marker {
  if (balancedEnd && balancedEnd.line < endLine) return balancedEnd;
  console.log('NOT CLOSE TAG.');
  return { name, line, start: state.eMarks[line], end: state.eMarks[line] };
}

/** Lists of LaTeX. Text may stand before one on its line: a paragraph ends before every line with a list. */
export const Lists: BlockRule = guarded('Lists', (state, startLine, endLine) => {
  const begin = beginningsOn(state, startLine).find(({ name }) => listNames.includes(name));
  if (!begin) return false;
  const end = endOf(state, begin, endLine);
  pushWithSurroundings(state, begin, end, endLine, () => pushList(state, begin, end));
  return true;
});
