import { EditorView } from '@codemirror/view';

/** A finger on a rendered formula takes the cursor out of the text, and the next key would write at the beginning. */
export const tappedWidget = EditorView.domEventHandlers({
  click({ clientX: x, clientY: y }, view) {
    if (view.contentDOM.ownerDocument.getSelection()?.rangeCount) return;
    view.dispatch({ selection: { anchor: view.posAtCoords({ x, y }, false) }, userEvent: 'select.pointer' });
    view.focus();
  },
});
