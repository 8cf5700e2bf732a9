import type { EditorText } from '../store/editor-text';
import type { PreviewBlockRange } from './block-lookup';

/** These take in the line right below them once their own last line has text. */
const takesNextLine = 'ul, ol, dl, blockquote';

const linesAround = (editor: EditorText, { startLine, endLine }: PreviewBlockRange) => ({
  above: !!editor.getLine(startLine - 1).trim(),
  below: !!editor.getLine(endLine + 1).trim(),
});

/** Whether text stands right above or below a block. When the block becomes one of another kind, the two may join or part. */
export function hasNeighbours(editor: EditorText, block: PreviewBlockRange): boolean {
  const { above, below } = linesAround(editor, block);
  return above || below;
}

/** Whether a letter can be enough to join a block with the text beside it. */
export function mayJoinNeighbours(editor: EditorText, block: PreviewBlockRange): boolean {
  const { element } = block;
  const { above, below } = linesAround(editor, block);
  return (below && element.matches(takesNextLine)) || (above && !!element.previousElementSibling?.matches('table'));
}
