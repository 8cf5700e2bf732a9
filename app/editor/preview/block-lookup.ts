import { blockClassPrefix, lineAttributes } from './elements';
import type { PaneDom } from './pane-dom';

const hasAnyClass = (element: Element | undefined, ...names: string[]) => names.some((name) => element?.classList.contains(name));
const isBlockItem = (element: Element) => hasAnyClass(element, 'block') && hasAnyClass(element, 'li_enumerate', 'li_itemize');

/** The rendered element that stands for the block of a source line. */
export function findPreviewBlockByLine(pane: PaneDom, line: number): Element | undefined {
  const withClass = (name: string, at: number) =>
    pane
      .elementsAt(at)
      .flatMap((element) => [...(element.classList.contains(name) ? [element] : []), ...element.getElementsByClassName(name)]);

  const beginning = withClass(blockClassPrefix + line, line);
  const [first] = beginning;
  if (beginning.length > 1 || (first && isBlockItem(first))) {
    // An item is rendered as a block of its own, but what belongs to the line is its list.
    const start = first.getAttribute(lineAttributes.parentStart);
    return start === null ? undefined : withClass(blockClassPrefix + start, Number(start))[0];
  }
  if (first) return first;
  const spanning = withClass(String(line), line);
  const last = spanning.at(-1);
  if (spanning.length > 1 && hasAnyClass(spanning[0], 'enumerate', 'itemize')) return hasAnyClass(last, 'block') ? spanning[0] : last;
  return spanning[0];
}

export interface PreviewBlockRange {
  element: Element;
  startLine: number;
  endLine: number;
}

export function getPreviewBlockRange(pane: PaneDom, line: number): PreviewBlockRange | undefined {
  const element = findPreviewBlockByLine(pane, line);
  if (!element) return undefined;
  const number = (name: string) => Number(element.getAttribute(name)) || 0;
  return { element, startLine: number(lineAttributes.start), endLine: number(lineAttributes.end) };
}
