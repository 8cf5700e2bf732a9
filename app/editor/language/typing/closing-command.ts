import { EditorView } from '@codemirror/view';

const closers = /(?<!\\)(?:\\\\)*(\\\]|\\\)|\\end\{([^{}]+)\})$/;
const openerOf = (closer: string, environment?: string) =>
  environment ? `\\begin{${environment}}` : closer.replace(/[\])]/, (end) => ({ ']': '[', ')': '(' })[end] ?? '');
/** The longest blank between the cursor and the end that a completion has put below it. */
const gap = /^[ \t]*\n?[ \t]*/;

/** Goes over the end of a formula or an environment that a completion has put behind the cursor, where one more would end nothing. */
export const closingCommand = EditorView.inputHandler.of((view, from, to, text) => {
  const { doc } = view.state;
  const line = doc.lineAt(from);
  const [, closer, environment] = (from === to && closers.exec(line.text.slice(0, from - line.from) + text)) || [];
  if (!closer) return false;
  const after = doc.sliceString(to);
  const [blank] = gap.exec(after) ?? [''];
  if (!after.startsWith(closer, blank.length)) return false;
  const start = from + text.length - closer.length;
  const countOf = (part: string, marker: string) => part.replaceAll('\\\\', '').split(marker).length - 1;
  const missingEnds = (part: string) => countOf(part, openerOf(closer, environment)) - countOf(part, closer);
  const open = missingEnds(doc.sliceString(0, start));
  if (open < 1 || open > -missingEnds(after)) return false;
  // A line that was begun for this end goes with it.
  const isOwnLine = blank.includes('\n') && !doc.sliceString(line.from, start).trim();
  const removed = isOwnLine ? { from: line.from, to: line.to + 1 } : { from: start, to: from };
  const anchor = to + blank.length + closer.length - (removed.to - removed.from);
  view.dispatch({ changes: removed, selection: { anchor }, scrollIntoView: true, userEvent: 'input.type' });
  return true;
});
