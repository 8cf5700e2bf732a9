import type { BlockState } from '../../engine/framework';
import { pushText } from '../../engine/rules/document-lines';
import { textBeside } from '../beside-environment';
import type { Marker } from '../environments';

/**
 * Pushes an environment within the block that stands for its lines. Text beside its markers stays, before it and after it.
 * `pushInside` gets the lines of the block.
 */
export function pushWrapped(
  state: BlockState,
  className: string,
  begin: Marker,
  end: Marker,
  pushInside: (map: [number, number]) => void,
): void {
  const { src, bMarks, eMarks, tShift } = state;
  const before = textBeside(src.slice(bMarks[begin.line] + tShift[begin.line], begin.start));
  const behind = textBeside(src.slice(end.end, eMarks[end.line]));
  const map: [number, number] = [begin.line, end.line + 1];
  // From the end on, labels belong to the heading again.
  const currentTag = { ...state.env.lastTag };

  const open = state.push('paragraph_open', 'div', 1);
  open.attrs = [['class', className]];
  open.map = map;
  if (before) pushText(state, before, [begin.line, begin.line + 1]);
  pushInside(map);
  if (behind) pushText(state, behind, [end.line, end.line + 1], { currentTag });
  Object.assign(state.push('paragraph_close', 'div', -1), { currentTag });
  state.line = end.line + 1;
}
