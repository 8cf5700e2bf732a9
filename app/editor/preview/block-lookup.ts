import { blockClassPrefix, lineAttributes } from './elements';

const withClass = (name: string) => [...document.getElementsByClassName(name)];
const hasAnyClass = (element: Element | undefined, ...names: string[]) => names.some((name) => element?.classList.contains(name));

/** The items of a list are rendered as blocks of their own, but what belongs to a line is the whole list. */
function listOf(item: Element): Element | undefined {
  const start = item.getAttribute(lineAttributes.parentStart);
  const [list] = start === null ? [] : withClass(blockClassPrefix + start);
  if (!list) console.log('NEED to find parent element');
  return list;
}

/** The rendered element that stands for the block of a source line. */
export function findPreviewBlockByLine(line: number): Element | undefined {
  const beginning = withClass(blockClassPrefix + line);
  const [first] = beginning;
  if (first) {
    const isItem = hasAnyClass(first, 'block') && hasAnyClass(first, 'li_enumerate', 'li_itemize');
    return beginning.length > 1 || isItem ? listOf(first) : first;
  }
  const spanning = withClass(String(line));
  const last = spanning.at(-1);
  if (spanning.length > 1 && hasAnyClass(spanning[0], 'enumerate', 'itemize')) return hasAnyClass(last, 'block') ? spanning[0] : last;
  return spanning[0];
}

export interface PreviewBlockRange {
  element: Element;
  startLine: number;
  endLine: number;
}

export function getPreviewBlockRange(line: number): PreviewBlockRange | undefined {
  const element = findPreviewBlockByLine(line);
  if (!element) return undefined;
  const number = (name: string) => Number(element.getAttribute(name)) || 0;
  return { element, startLine: number(lineAttributes.start), endLine: number(lineAttributes.end) };
}
