import { countFirst } from '../../core/util/count-first';
import type { EditorText } from '../store/editor-text';
import { elementIds } from './elements';
import type { EditorLayout, PreviewLayout } from './scroll-map';

/** So many blocks are measured on either side of a place. What lies further off can't change what is found there. */
const nearBlocks = 20;

export function measureEditor(editor: EditorText): EditorLayout {
  const { clientHeight, height, top } = editor.getScrollInfo();
  const rowHeight = editor.getDefaultTextHeight();
  // The preview shows nothing of the empty lines at the end: whoever reads its last words would see an empty editor.
  let lines = editor.getLinesCount();
  while (lines > 1 && !editor.getLine(lines - 1).trim()) lines--;
  const below = (editor.getLinesCount() - lines) * rowHeight;
  const topsOfLines = Array.from({ length: lines }, (_, line) => editor.getTopPositionAtLine(line));
  // Heights count from the first line, and the space above it is part of the top.
  const above = editor.view?.documentPadding.top ?? 0;
  return { rowHeight, clientHeight, height: height - above - below, top: Math.max(top, 0), topsOfLines };
}

interface PlacedBlock {
  line: number;
  element: HTMLElement;
}

/** Measures the blocks round the top of the pane that was scrolled, and those at the end of the text. */
export function measurePreview(
  preview: HTMLElement,
  blocks: PlacedBlock[],
  editor: EditorLayout,
  mover: 'editor' | 'preview',
): PreviewLayout {
  const start = preview.getBoundingClientRect().top - preview.scrollTop;
  const topOf = ({ element }: PlacedBlock) => element.getBoundingClientRect().top - start;
  const blocksAbove = (height: number) => {
    const lines = countFirst(editor.topsOfLines.length, (line) => editor.topsOfLines[line] <= height);
    return countFirst(blocks.length, (block) => blocks[block].line < lines);
  };
  const current =
    mover === 'editor' ? blocksAbove(editor.top) : countFirst(blocks.length, (block) => topOf(blocks[block]) <= preview.scrollTop);
  const places = [current, blocksAbove(editor.height - editor.clientHeight)];
  const near = blocks.filter((_, index) => places.some((place) => Math.abs(place - index) <= nearBlocks));
  return {
    blocks: near.map((block) => ({ line: block.line, top: topOf(block) })),
    contentHeight: document.getElementById(elementIds.content)?.scrollHeight ?? 0,
    bottom: preview.scrollHeight - preview.clientHeight,
  };
}
