import { defaultKeymap, history, historyKeymap } from '@codemirror/commands';
import { markdown } from '@codemirror/lang-markdown';
import { defaultHighlightStyle, syntaxHighlighting } from '@codemirror/language';
import { EditorView, keymap } from '@codemirror/view';

/** The editor component by itself, with the Markdown language that comes with it. */
export const openBareEditor = (doc: string): EditorView =>
  new EditorView({
    doc,
    parent: document.body,
    extensions: [
      ...[history(), markdown(), syntaxHighlighting(defaultHighlightStyle), EditorView.lineWrapping],
      ...[keymap.of([...defaultKeymap, ...historyKeymap]), EditorView.theme({ '&': { height: '800px', width: '520px' } })],
    ],
  });
