import { Compartment, EditorState, type Extension } from '@codemirror/state';
import { drawSelection } from '@codemirror/view';

const drawing = new Compartment();
const drawn = drawSelection();

/**
 * Selections are drawn by the editor, since there can be several. A lone cursor is left to the browser: to draw it as well would
 * lay out the page a second time with every key.
 */
export const selectionDrawing: Extension = [
  drawing.of(drawn),
  EditorState.transactionExtender.of(({ startState, newSelection: { ranges, main } }) => {
    const wanted = ranges.length === 1 && main.empty ? [] : drawn;
    return drawing.get(startState) === wanted ? null : { effects: drawing.reconfigure(wanted) };
  }),
];
