import { closeCompletion, selectedCompletion, selectedCompletionIndex } from '@codemirror/autocomplete';
import { type EditorState, Prec } from '@codemirror/state';
import { keymap } from '@codemirror/view';

/**
 * Commands that the list does not offer, though others in it have their letters: `\leadsto` has those of `\le`. Beginnings that
 * are as likely meant as such are left out: `\inf` may become `\infty`.
 */
const otherCommands = new Set(
  `le ge ne to gets mid land lor lnot iff implies impliedby setminus lim liminf limsup max min sin cos tan cot csc arcsin arccos
  arctan sinh cosh tanh log ln lg exp det dim ker gcd arg deg hom limits nolimits displaystyle item hline cline cr notag nonumber
  centering maketitle noindent newpage clearpage newline linebreak smallskip medskip bigskip toprule midrule bottomrule`.split(/\s+/),
);
const lastCommand = /\\([a-zA-Z]*)$/;

/** Whether the chosen completion would only spoil what is typed: two backslashes end a row, and whole commands need nothing. */
function isComplete(state: EditorState): boolean {
  // Whoever has moved through the list means what he has come to.
  if (selectedCompletionIndex(state) !== 0) return false;
  const { head } = state.selection.main;
  const line = state.doc.lineAt(head);
  const typed = line.text.slice(0, head - line.from);
  const [, command = ''] = lastCommand.exec(typed) ?? [];
  return typed.endsWith('\\\\') || otherCommands.has(command) || typed.endsWith(selectedCompletion(state)?.label ?? '\n');
}

/** The enter key chooses from the list of completions, unless nothing is left to complete. */
export const enterKey = Prec.highest(
  keymap.of([
    {
      key: 'Enter',
      run(view) {
        if (isComplete(view.state)) closeCompletion(view);
        // The key goes on to the list, if that is still open, or to the text.
        return false;
      },
    },
  ]),
);
