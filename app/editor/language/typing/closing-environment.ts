import { EditorView } from '@codemirror/view';
import { correctTyped } from './correct-typed';
import { isUnwritten, marginOf } from './place';

const ending = /\\end(\{[^{}]+\})$/;

/** The end of a theorem stands below its beginning, not in the item that the enter key has begun, or gone on with, behind a list. */
export const closingEnvironment = EditorView.inputHandler.of((view, from, to, text, insert) => {
  const { doc } = view.state;
  const line = doc.lineAt(from);
  const [end, name] = (text === '}' && from === to && from === line.to && ending.exec(line.text + text)) || [];
  const start = to + text.length - (end?.length ?? 0);
  if (!end || !isUnwritten(view.state, start)) return false;
  const above = doc.sliceString(0, line.from);
  const begin = above.lastIndexOf(`\\begin${name}`);
  if (begin < 0) return false;
  return correctTyped(view, insert, { from: line.from, to: start, insert: marginOf(doc.lineAt(begin).text) });
});
