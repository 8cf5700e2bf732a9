import { forceParsing } from '@codemirror/language';
import type { Extension } from '@codemirror/state';
import { EditorView } from '@codemirror/view';
import { onTestFinished } from 'vitest';
import { buildEditorExtensions } from '../extensions';
import { installLatexCompletion } from '../latex-completion';

/** An editor whose text is parsed to its end. A bar in the text is the cursor. */
export function openEditor(text: string, extensions: Extension): EditorView {
  // Nothing has a place on the screen here.
  Range.prototype.getClientRects = () => [] as unknown as DOMRectList;
  const cursor = text.indexOf('|');
  const view = new EditorView({
    doc: cursor < 0 ? text : text.slice(0, cursor) + text.slice(cursor + 1),
    selection: { anchor: Math.max(0, cursor) },
    extensions,
  });
  onTestFinished(() => view.destroy());
  forceParsing(view, text.length, 10_000);
  return view;
}

/** The editor of notes. */
export function openNoteEditor(text: string): EditorView {
  const extensions = buildEditorExtensions({ inlineRenderingActive: false });
  installLatexCompletion(extensions);
  return openEditor(text, extensions);
}

/** An editor's text, with a bar for the cursor. */
export function textOf({ state }: EditorView): string {
  const { head } = state.selection.main;
  return `${state.sliceDoc(0, head)}|${state.sliceDoc(head)}`;
}
