import type { EditorText } from '../store/editor-text';
import type { PreviewBlockRange } from './block-lookup';

/** These end with their own last line and begin with their first, whatever stands right beside them. */
const closed = 'h1, h2, h3, h4, h5, h6, pre, li';

const linesAround = (editor: EditorText, { startLine, endLine }: PreviewBlockRange) => ({
  above: !!editor.getLine(startLine - 1).trim(),
  below: !!editor.getLine(endLine + 1).trim(),
});

/** Whether text stands right above or below a block. When the block becomes one of another kind, the two may join or part. */
export function hasNeighbours(editor: EditorText, block: PreviewBlockRange): boolean {
  const { above, below } = linesAround(editor, block);
  return above || below;
}

/** Whether a letter can be enough to join a block with the text beside it: a list takes in the next line once its item has text. */
export function mayJoinNeighbours(editor: EditorText, block: PreviewBlockRange): boolean {
  const { element } = block;
  const { above, below } = linesAround(editor, block);
  const isOpen = (neighbour: Element | null) => !!neighbour && !neighbour.matches(closed);
  return isOpen(element) && ((above && isOpen(element.previousElementSibling)) || (below && isOpen(element.nextElementSibling)));
}
