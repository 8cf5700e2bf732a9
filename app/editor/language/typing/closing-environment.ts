import { EditorView } from '@codemirror/view';
import { isUnwritten, marginOf } from './place';

const ending = /\\end(\{[^{}]+\})$/;

/** The end of a theorem stands below its beginning, not in the item that the enter key has begun, or gone on with, behind a list. */
export const closingEnvironment = EditorView.inputHandler.of((view, from, to, text) => {
  const { doc } = view.state;
  const line = doc.lineAt(from);
  const [end, name] = (text === '}' && from === to && from === line.to && ending.exec(line.text + text)) || [];
  if (!end || !isUnwritten(view.state, to + text.length - end.length)) return false;
  const above = doc.sliceString(0, line.from);
  const begin = above.lastIndexOf(`\\begin${name}`);
  if (begin < 0) return false;
  const insert = marginOf(doc.lineAt(begin).text) + end;
  const selection = { anchor: line.from + insert.length };
  view.dispatch({ changes: { from: line.from, to, insert }, selection, scrollIntoView: true, userEvent: 'input.type' });
  return true;
});
