import morphdom from 'morphdom';
import type { RootStore } from '../../core/root/root-store';
import { type InputReply, type InputRequest, RenderWorkerEvent } from '../worker/protocol';
import { findPreviewBlockByLine, getPreviewBlockRange, type PreviewBlockRange } from './block-lookup';
import { lineAttributes } from './elements';
import { moveElement } from './rendered-block';

// One block is rendered and replaced by itself wherever the change can't show in the rest of the document. What is known to
// reach further stands in the checks below; then the whole document is rendered.

const hasClass = (element: Element, ...names: string[]) => names.some((name) => element.classList.contains(name));
const holds = (element: Element, selector: string) => element.matches(selector) || !!element.querySelector(selector);
const normalLabel = (label: string) => label.trim().replace(/\s+/g, ' ').toLowerCase();

/** Footnotes and links whose definition stands elsewhere would show as plain brackets. */
function needsDefinitions(blockText: string, text: string): boolean {
  if (/\[\^[^\]]+\]|\\footnotemark/.test(blockText)) return true;
  const labels = [...blockText.matchAll(/\[([^[\]]+)\]/g)].map(([, label]) => normalLabel(label));
  if (!labels.length) return false;
  const defined = new Set([...text.matchAll(/^ {0,3}\[([^\]]+)\]:/gm)].map(([, label]) => normalLabel(label)));
  return labels.some((label) => defined.has(label));
}

type BlockRequest = Pick<InputRequest, 'num' | 'str' | 'renderElement' | 'isLi'>;

/** How to render one block by itself; null when the whole document is needed. */
export function blockRequest({ element, startLine }: PreviewBlockRange, blockText: string, text: string): BlockRequest | null {
  if (hasClass(element, 'theorem_block', 'proof_block') || needsDefinitions(blockText, text)) return null;
  if (hasClass(element, 'enumerate', 'itemize') && text.includes('\\renewcommand')) return null;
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

/** Asks the worker for the block of a changed line, or for the whole document where that isn't enough. */
export function requestBlockUpdate({ preview, settings, uiStore }: RootStore, blockText: string, line: number, content: string): void {
  if (preview.isLazyMode) preview.leaveLazyMode();
  const block = preview.renders.allowsBlockUpdates && getPreviewBlockRange(preview.renders.pane, line);
  const request = block && blockRequest(block, blockText, content);
  if (!request) {
    preview.convertToHtmlAllContent(content);
    return;
  }
  if (request.num) preview.postMessageToWorker({ event: RenderWorkerEvent.text_reset, num: request.num });
  const { darkMode } = settings;
  const { isEditMode } = uiStore.currentData;
  const page = { width: preview.rulerWidth, darkMode, isEditMode };
  preview.postMessageToWorker({ event: RenderWorkerEvent.input, ...request, ...page, content, fromLine: line });
}

const numbersIn = (element: Element) =>
  [...element.querySelectorAll('.equation-number')].map((equation) => equation.getAttribute('number')).join();
const counted = '.section-number, .caption_table, .caption_figure, .theorem, .proof';

type Obstacle = [log: string, applies: (now: Element, old: Element) => boolean];
const errors: Obstacle = ['Have Errors', (now) => holds(now, '.math-error, parsererror')];
const obstacles: Obstacle[] = [
  errors,
  ['Need changed numbers', (now, old) => numbersIn(now) !== numbersIn(old) || holds(now, counted) || holds(old, counted)],
  ['Need changed lines', (now, old) => now.getAttribute(lineAttributes.count) !== old.getAttribute(lineAttributes.count)],
  ['New element can be footnote.', (now, old) => now.tagName !== old.tagName && now.tagName === 'PRE'],
];

function copyAttributes(from: Element, to: Element, names: string[]): void {
  for (const name of names) {
    const value = from.getAttribute(name);
    if (value !== null) to.setAttribute(name, value);
  }
}

const morph = (old: Element, now: Element, childrenOnly: boolean) =>
  morphdom(old, now, { childrenOnly, onBeforeElUpdated: (from, to) => !from.isEqualNode(to) }) as Element;

const itemAttributes = ['class', 'id', 'value', ...Object.values(lineAttributes)];

function replaceItem(old: Element, now: Element): Element {
  copyAttributes(old, now, itemAttributes);
  // The marker comes from the list, which numbers its items.
  if (hasClass(old, 'li_itemize') && old.firstElementChild) now.prepend(old.firstElementChild.cloneNode(true));
  return morph(old, now, false);
}

function replaceBlock(old: Element, now: Element): Element {
  if (old.tagName === now.tagName) return morph(old, now, true);
  // Another kind of block: only its lines, which were counted from its own beginning, are those of the old one.
  const line = (element: Element) => Number(element.getAttribute(lineAttributes.start));
  moveElement(now, line(old) - line(now));
  return morph(old, now, false);
}

/** Puts a block that was rendered by itself into the pane. Gives the reason when the whole document is needed instead. */
function replaceAlone({ preview }: RootStore, { html, dataInput }: InputReply): string | undefined {
  const { body } = new DOMParser().parseFromString(html, 'text/html');
  const now = body.firstElementChild;
  const old = findPreviewBlockByLine(preview.renders.pane, dataInput.fromLine);
  // Text behind a heading stands in no element of its own.
  const hasLooseText = [...body.childNodes].some((node) => node instanceof Text && node.data.trim());
  if (body.childElementCount > 1 || hasLooseText) return `No getting ${body.childElementCount} elements`;
  if (!now || !old) return 'No getting el_new or el';
  const isItem = dataInput.isLi && now.tagName === 'LI';
  const obstacle = (isItem ? [errors] : obstacles).find(([, applies]) => applies(now, old));
  if (!obstacle) preview.renders.editBlock(old, () => (isItem ? replaceItem(old, now) : replaceBlock(old, now)));
  return obstacle?.[0];
}

export function applyBlockUpdate(root: RootStore, reply: InputReply): void {
  const { preview } = root;
  // Otherwise a newer text is on its way already, or another document.
  if (!preview.renders.allowsBlockUpdates) return;
  const obstacle = replaceAlone(root, reply);
  if (!obstacle) return;
  console.log(`Re-render! !!! ${obstacle}`);
  preview.convertToHtmlAllContent(reply.dataInput.content);
}
