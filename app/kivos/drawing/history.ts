import { type Stroke, strokesIntersect } from './strokes';

export interface StrokeAction {
  action: 'Add' | 'Remove';
  strokes: readonly Stroke[];
}
/** The strokes on the canvas, oldest first, and how they came there: the newest action is the last. */
export interface Drawn {
  strokes: readonly Stroke[];
  undoHistory: readonly StrokeAction[];
  redoHistory: readonly StrokeAction[];
}
export const blank: Drawn = { strokes: [], undoHistory: [], redoHistory: [] };

const add = (strokes: readonly Stroke[], added: readonly Stroke[]) => [...strokes, ...added];
const remove = (strokes: readonly Stroke[], removed: readonly Stroke[]) => strokes.filter((stroke) => !removed.includes(stroke));

function act({ strokes, undoHistory }: Drawn, action: StrokeAction): Drawn {
  const change = action.action === 'Add' ? add : remove;
  return { strokes: change(strokes, action.strokes), undoHistory: [...undoHistory, action], redoHistory: [] };
}
export const drawWith = (drawn: Drawn, stroke: Stroke): Drawn => act(drawn, { action: 'Add', strokes: [stroke] });

/** The same drawing when the eraser has hit nothing. */
export function eraseWith(drawn: Drawn, eraser: Stroke): Drawn {
  const strokes = drawn.strokes.filter((stroke) => strokesIntersect(eraser, stroke));
  return strokes.length ? act(drawn, { action: 'Remove', strokes }) : drawn;
}

export function undo(drawn: Drawn): Drawn {
  const last = drawn.undoHistory.at(-1);
  if (!last) return drawn;
  const revert = last.action === 'Add' ? remove : add;
  return {
    strokes: revert(drawn.strokes, last.strokes),
    undoHistory: drawn.undoHistory.slice(0, -1),
    redoHistory: [...drawn.redoHistory, last],
  };
}
export function redo(drawn: Drawn): Drawn {
  const last = drawn.redoHistory.at(-1);
  return last ? { ...act(drawn, last), redoHistory: drawn.redoHistory.slice(0, -1) } : drawn;
}
