import { sleep } from '../../../core/util/sleep';

const capacity = 300;
/** By source text: the renderings used last. */
const renderedBlockCache = new Map<string, string>();

function keep(source: string, html: string): string {
  renderedBlockCache.delete(source);
  renderedBlockCache.set(source, html);
  if (renderedBlockCache.size > capacity) renderedBlockCache.delete(renderedBlockCache.keys().next().value as string);
  return html;
}

export function knownRendering(source: string): string | undefined {
  const html = renderedBlockCache.get(source);
  return html === undefined ? undefined : keep(source, html);
}

/** A formula that can't be typeset leaves an empty place. */
export const hasFailed = (html: string): boolean => / class="math-(?:block|inline)"><\/span>/.test(html);

/** Renders one text at a time and lets the page breathe between them. Answers false when they were no longer wanted. */
export async function renderAll(sources: readonly string[], width: number, isWanted: () => boolean): Promise<boolean> {
  const { renderWidgetHtml } = await import('./render-widget-html');
  for (const source of sources) {
    await sleep(0);
    if (!isWanted()) return false;
    if (!renderedBlockCache.has(source)) keep(source, renderWidgetHtml(source, { width }));
  }
  return isWanted();
}
