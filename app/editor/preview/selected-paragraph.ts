import { drawing } from './copied-text';

const isInLine = (node: Node | null): node is ChildNode =>
  node instanceof Text || (node instanceof Element && node.tagName !== 'BR' && getComputedStyle(node).display.startsWith('inline'));

/** Three clicks select a paragraph. Browsers take a formula for its end: the text that is spoken for it is a block of its own. */
export function selectWholeParagraph(selection: Selection | null): void {
  if (!selection?.rangeCount || selection.isCollapsed) return;
  const range = selection.getRangeAt(0);
  const { startContainer: start } = range;
  let first = (start instanceof Element ? start : start.parentElement)?.closest(drawing) ?? start;
  while (isInLine(first.parentNode)) first = first.parentNode;
  let last = first;
  while (isInLine(first.previousSibling)) first = first.previousSibling;
  while (isInLine(last.nextSibling)) last = last.nextSibling;
  range.setStartBefore(first);
  if (range.comparePoint(last, 0) > 0) range.setEndAfter(last);
}
