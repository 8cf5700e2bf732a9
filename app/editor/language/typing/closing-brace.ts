import { EditorView } from '@codemirror/view';

/** How many braces a text leaves open; less than none when it closes some that were open before. */
function openBraces(text: string): number {
  const braces = text.replaceAll(/\\./g, '');
  return braces.split('{').length - braces.split('}').length;
}

/** Types over the brace that a completion has put behind the cursor, where one more would close nothing. */
export const closingBrace = EditorView.inputHandler.of((view, from, to, text) => {
  const { doc } = view.state;
  if (text !== '}' || from !== to || doc.sliceString(to, to + 1) !== '}') return false;
  const line = doc.lineAt(from);
  const before = line.text.slice(0, from - line.from);
  const open = openBraces(before);
  if (before.endsWith('\\') || open < 1 || open > -openBraces(line.text.slice(before.length))) return false;
  view.dispatch({ selection: { anchor: to + 1 }, scrollIntoView: true, userEvent: 'select' });
  return true;
});
