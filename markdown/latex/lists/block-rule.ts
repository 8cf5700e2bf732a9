import type { BlockRule, BlockState } from '../../engine/framework';
import { pushText } from '../../engine/rules/document-lines';
import { textBeside } from '../beside-environment';
import { pushBody } from '../copy-tokens';
import { beginningsOn, linesBetween, listNames, type Marker } from '../environments';
import { guarded } from '../guarded';
import { ListTokens } from './list-tokens';
import { ReRenderListsItem } from './rerender-item';

const listFrom = (state: BlockState, line: number, from: number): Marker | undefined =>
  beginningsOn(state, line).find(({ name, start }) => listNames.includes(name) && start >= from);

/** Pushes a list with all lists in it, and gives the marker that ends it. */
function pushList(state: BlockState, begin: Marker, endLine: number): Marker {
  const { line, name, balancedEnd } = begin;
  let end = balancedEnd;
  if (!end || end.line >= endLine) {
    // What follows are blocks of the document: one missing command mustn't draw them all into the list.
    console.log('NOT CLOSE TAG.');
    end = { name, line, start: state.eMarks[line], end: state.eMarks[line] };
  }
  const list = new ListTokens(state, line);
  list.openList(name as 'itemize' | 'enumerate', line);
  const { lines, firstLine, bMarks } = linesBetween(state, begin, end);
  lines.forEach((text, i) => {
    // The line of the end command belongs to the last item only when some of its text does.
    if (i === lines.length - 1 && !text.trim()) return;
    const textLine = firstLine + i;
    list.add(text, textLine, textLine === line ? bMarks : -state.tShift[textLine]);
  });
  list.end(end.line);
  return end;
}

/** Lists of LaTeX, from a line that begins with a command. */
export const Lists: BlockRule = guarded('Lists', (state, startLine, endLine) => {
  if (ReRenderListsItem(state, startLine, endLine, false)) return true;
  const lineStart = state.bMarks[startLine] + state.tShift[startLine];
  if (state.src[lineStart] !== '\\') return false;
  const first = listFrom(state, startLine, lineStart);
  if (!first) return false;
  const before = textBeside(state.src.slice(lineStart, first.start));
  if (before) pushBody(state, { lines: [before], firstLine: startLine, bMarks: 0 });

  for (let begin: Marker | undefined = first; begin; ) {
    const end = pushList(state, begin, endLine);
    begin = listFrom(state, end.line, end.end);
    const behind = textBeside(state.src.slice(end.end, begin?.start ?? state.eMarks[end.line]));
    if (behind) {
      // It has no lines of its own: by itself, the preview would render it with the end command.
      state.push('paragraph_open', 'div', 1);
      pushText(state, behind, [end.line, end.line + 1]);
      state.push('paragraph_close', 'div', -1);
    }
    state.line = end.line + 1;
  }
  return true;
});
