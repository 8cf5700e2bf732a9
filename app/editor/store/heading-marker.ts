import type { EditorUIStore } from './editor-ui-store';

/** What one more step does to the heading marker of a line: the text at some columns, and the cursor's column when it is set. */
export function nextHeadingMarker(line: string): { text: string; from: number; to: number; cursor?: number } {
  const [, hashes, space, title] = /^(#*)(\s*)(.*)/.exec(line) ?? ['', '', '', ''];
  const insert = (text: string, at: number, cursor?: number) => ({ text, from: at, to: at, cursor });
  if (!line) return insert('# ', 0, 2);
  if (hashes.length === 6) return space ? { text: '', from: 0, to: 7 } : insert(' ', 6, title ? undefined : 7);
  return hashes.length > 6 || space ? insert('#', 0) : insert('# ', hashes.length);
}

/** Makes the cursor's line a heading, a deeper one, or text again. */
export function addHeaderSymbol(editor: EditorUIStore): void {
  const { line } = editor.getCursorPosition();
  const { text, from, to, cursor } = nextHeadingMarker(editor.getLine(line));
  editor.replaceRange(text, { line, ch: from }, { line, ch: to });
  if (cursor !== undefined && !editor.readOnly) editor.setCursor({ line, ch: cursor });
}
