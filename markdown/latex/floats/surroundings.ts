import type { BlockState } from '../../engine/framework';
import { textBeside } from '../beside-environment';
import { pushBody } from '../copy-tokens';
import { beginningsOn, type Marker } from '../environments';

/** The line on which everything is closed that begins behind a marker: `\end{table}\begin{table}` goes on over the next table. */
function lastLineBehind(state: BlockState, { line, end }: Marker, endLine: number): number {
  let last = line;
  for (let next = line; next <= last; next++)
    for (const { start, balancedEnd } of beginningsOn(state, next))
      if (start >= end && balancedEnd && balancedEnd.line < endLine) last = Math.max(last, balancedEnd.line);
  return last;
}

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
  const { src, bMarks, eMarks, tShift } = state;
  const before = textBeside(src.slice(bMarks[begin.line] + tShift[begin.line], begin.start));
  const behind = textBeside(src.slice(end.end, eMarks[end.line]));
  const last = behind ? lastLineBehind(state, end, endLine) : end.line;
  const isAlone = !before && !behind;

  if (!isAlone) state.push('paragraph_open', 'div', 1).map = [begin.line, last + 1];
  if (before) pushBody(state, { lines: [before], firstLine: begin.line, bMarks: 0 });
  pushBlock([begin.line, end.line + 1]);
  if (behind) {
    const lines = [behind];
    for (let line = end.line + 1; line <= last; line++) lines.push(src.slice(bMarks[line], eMarks[line]));
    pushBody(state, { lines, firstLine: end.line, bMarks: 0 });
  }
  if (!isAlone) state.push('paragraph_close', 'div', -1);
  state.line = last + 1;
}
