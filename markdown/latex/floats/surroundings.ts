import type { BlockState } from '../../engine/framework';
import { textBeside } from '../beside-environment';
import { pushBody } from '../copy-tokens';
import { linesBehind, type Marker } from '../environments';

/**
 * Pushes an environment together with what stands beside its markers. That becomes blocks of its own, and one element then holds
 * all of them, since the preview renders whole lines anew. `pushBlock` gets the lines of the environment.
 */
export function pushWithSurroundings(
  state: BlockState,
  begin: Marker,
  end: Marker,
  endLine: number,
  pushBlock: (map: [number, number]) => void,
): void {
  const before = textBeside(state.src.slice(state.bMarks[begin.line] + state.tShift[begin.line], begin.start));
  const behind = linesBehind(state, end, endLine);
  const nextLine = end.line + Math.max(behind.lines.length, 1);
  const isAlone = !before && behind.lines.length === 0;

  if (!isAlone) state.push('paragraph_open', 'div', 1).map = [begin.line, nextLine];
  if (before) pushBody(state, { lines: [before], firstLine: begin.line, bMarks: 0 });
  pushBlock([begin.line, end.line + 1]);
  pushBody(state, behind);
  if (!isAlone) state.push('paragraph_close', 'div', -1);
  state.line = nextLine;
}
