import type { RootStore } from '../../root/root-store';
import { clampZoom, leftAfterZoom, pageTops, pageWidthAt } from './geometry';
import { READING_LINE } from './tracking';
import { pageBox, pageBoxId } from './view-elements';

/**
 * Keeps the point at height `y` of the view over the same spot of its page while the pages become `factor` times as large. Gives
 * the new scroll top.
 */
export function updateContainerHeight({ pdfViewByImages: view }: RootStore, factor = 1, y = -1): number | undefined {
  const { viewContainer: container, pages, pageWidth = 0, pageGap } = view;
  if (!view.isPdfContentReady || !container) return undefined;
  const height = y < 0 ? container.clientHeight / 2 : y;
  const box = container.getBoundingClientRect();
  const under = document.elementsFromPoint(box.left + container.clientWidth / 2, box.top + height);
  const page = under.find(({ id }) => id.startsWith(pageBoxId)) ?? document.getElementById(pageBoxId + view.pageNum);
  if (!page) return undefined;
  const number = Number(page.id.slice(pageBoxId.length));
  const { tops, height: whole } = pageTops(pages, pageWidth, pageGap);
  const intoPage = box.top + height - page.getBoundingClientRect().top;
  const top = Math.round((tops[number - 1] ?? pageGap) + intoPage * factor - height);
  view.containerHeight = whole;
  return Math.max(Math.min(top, Math.floor(whole) - container.clientHeight), 0);
}

export function zoom(root: RootStore, wanted: number, x = -1, y = -1): void {
  const { pdfViewByImages: view } = root;
  const { viewContainer: container, viewBox } = view;
  const after = clampZoom(wanted);
  if (!view.isPdfContentReady || !container || !viewBox || after === view.zoomScale) return;
  const before = view.zoomScale;
  const from = { view: viewBox, before, after, scrollLeft: container.scrollLeft, x: x < 0 ? viewBox.width / 2 : x };
  const left = leftAfterZoom(from);
  // Measured before the pages change.
  view.zoomScale = after;
  view.updatePageWidth(pageWidthAt(viewBox, after));
  const top = updateContainerHeight(root, after / before, y);
  // The box takes its new size at once: the browser would not scroll past the old one.
  const pages = view.pdfContainer;
  if (pages) {
    pages.style.width = `${view.pageWidth}px`;
    pages.style.height = `${view.containerHeight}px`;
    if (view.isZoomed) pages.style.padding = '0';
  }
  container.scrollTo({ left, top });
}

export function onDimensionsChange(root: RootStore): void {
  const { pdfViewByImages: view } = root;
  const { pageNum, PDFScrollPercentage, pageWidth, viewContainer: container } = view;
  view.updatePageWidth();
  const top = updateContainerHeight(root);
  if (top !== undefined) container?.scrollTo({ top });
  const page = pageBox(pageNum);
  if (!container || !page || view.pageWidth === pageWidth) return;
  // Browsers hold the place while the pages grow with the window, but not when a phone is turned: page 14 became page 7. The page
  // that is read may begin as low as the line by which it is told.
  const place = page.offsetTop + (page.clientHeight * PDFScrollPercentage) / 100;
  if (Math.abs(place - container.scrollTop) > container.clientHeight * READING_LINE) container.scrollTo({ top: place });
}
