import type { RootStore } from '../../root/root-store';
import type { EditorText } from '../store/editor-text';
import { type InputRequest, RenderWorkerEvent } from '../worker/protocol';
import { getPreviewBlockRange, type PreviewBlockRange } from './block-lookup';
import { mayJoinNeighbours } from './block-neighbours';

const hasClass = (element: Element, ...names: string[]) => names.some((name) => element.classList.contains(name));
const normalLabel = (label: string) => label.trim().replace(/\s+/g, ' ').toLowerCase();

/** Footnotes and links whose definition stands elsewhere would show as plain brackets. */
function needsDefinitions(blockText: string, text: string): boolean {
  if (/\[\^[^\]]+\]|\\footnotemark/.test(blockText)) return true;
  const labels = [...blockText.matchAll(/\[([^[\]]+)\]/g)].map(([, label]) => normalLabel(label));
  if (!labels.length) return false;
  const defined = new Set([...text.matchAll(/^ {0,3}\[([^\]]+)\]:/gm)].map(([, label]) => normalLabel(label)));
  return labels.some((label) => defined.has(label));
}

/** The text of a block is handed on without its empty lines; where they part paragraphs, it would be another text. */
function holdsEmptyLines(editor: EditorText, { startLine, endLine }: PreviewBlockRange): boolean {
  const lines = Array.from({ length: endLine - startLine + 1 }, (_, index) => editor.getLine(startLine + index).trim());
  return lines.join('\n').trim().includes('\n\n');
}

/**
 * In characters. A longer list is rendered with the whole document, since the page then builds only the changed rows anew. Of a list that
 * is rendered by itself, it builds all rows.
 */
const longList = 10_000;

type BlockRequest = Pick<InputRequest, 'num' | 'str' | 'renderElement' | 'isLi'>;

/** How to render one block by itself; null when the whole document is needed. */
function blockRequest({ element, startLine }: PreviewBlockRange, blockText: string, text: string): BlockRequest | null {
  if (hasClass(element, 'theorem_block', 'proof_block') || needsDefinitions(blockText, text)) return null;
  if (hasClass(element, 'enumerate', 'itemize') && text.includes('\\renewcommand')) return null;
  if (blockText.length > longList && element.matches('ul, ol')) return null;
  const num = element.querySelector('.equation-number')?.getAttribute('number')?.split(',')[0] ?? 0;
  const isLi = hasClass(element, 'li_enumerate', 'li_itemize');
  if (!isLi) return { num, str: blockText, isLi, renderElement: { inLine: false, startLine } };
  // The list places the labels that an item brings along, and a code span may go on into the next item.
  if (element.hasAttribute('data-custom-marker') || /^\s*\\item\s*\[|`/.test(blockText)) return null;
  const str = blockText.trim();
  if (!hasClass(element, 'block')) return { num, str, isLi, renderElement: { inLine: true, startLine } };
  const itemClass = hasClass(element, 'li_enumerate') ? 'li_enumerate' : 'li_itemize';
  return blockText.indexOf('\\item') > 0 ? null : { num, str, isLi, renderElement: { inLine: false, startLine, class: itemClass } };
}

/**
 * Asks the worker for the block of a changed line, or for the whole document where that isn't enough. The worker gets the block
 * alone: to copy a long text there and back takes longer than to render it.
 */
export function requestBlockUpdate(
  { editorUI, preview, settings, uiStore }: RootStore,
  blockText: string,
  line: number,
  content: string,
): void {
  if (preview.isLazyMode) preview.leaveLazyMode();
  const block = preview.renders.allowsBlockUpdates && getPreviewBlockRange(preview.renders.pane, line);
  const standsAlone = block && !mayJoinNeighbours(editorUI, block) && !holdsEmptyLines(editorUI, block);
  const request = standsAlone && blockRequest(block, blockText, content);
  if (!request) {
    preview.convertToHtmlAllContent(content);
    return;
  }
  if (request.num) preview.postMessageToWorker({ event: RenderWorkerEvent.text_reset, num: request.num });
  const { darkMode } = settings;
  const { isEditMode } = uiStore.currentData;
  const page = { width: preview.rulerWidth, darkMode, isEditMode };
  preview.postMessageToWorker({ event: RenderWorkerEvent.input, ...request, ...page, fromLine: line });
}
