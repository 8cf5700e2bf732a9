import { EditorView } from '@codemirror/view';

/**
 * What a quote stands behind when it is a prime, an apostrophe, the accent of G\"odel or the mark of a lifetime in Rust, or ends a
 * quotation, as both do that end a ``quotation of LaTeX''.
 */
const closer = /[)\]}$|*`\\<&]$|\S'$|""$/;

/** Characters that get no partner behind some texts, although the language closes them elsewhere. */
const loneBehind: Record<string, RegExp> = {
  "'": closer,
  '"': closer,
  // The third ends the code, but a busy machine still reads the two before it as the beginning of a text.
  '`': /``$/,
  // The completion of an environment brings its own braces.
  '{': /\\(?:begin|end)$/,
};
const longestText = '\\begin'.length;

export const loneCharacters = EditorView.inputHandler.of((view, from, to, text, insert) => {
  if (from !== to || !loneBehind[text]) return false;
  const { state } = view;
  // The partner of an earlier quote is typed over.
  const isOpen = state.sliceDoc(to, to + 1) === text;
  if (isOpen || !loneBehind[text].test(state.sliceDoc(Math.max(0, from - longestText), from))) return false;
  view.dispatch(insert());
  return true;
});
