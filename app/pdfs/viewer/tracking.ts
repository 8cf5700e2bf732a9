import type { RootStore } from '../../root/root-store';
import { markersInPlace, type Place, pageOfMarker, placeOf } from './marked-text';
import { pageBoxId } from './view-elements';

type See = (entries: IntersectionObserverEntry[]) => void;

/** Watches which of some elements are in sight. Watching anew ends what was watched before. */
class Tracker {
  #observer?: IntersectionObserver;
  watch(elements: Iterable<Element>, see: See, options: IntersectionObserverInit): void {
    this.stop();
    this.#observer = new IntersectionObserver(see, options);
    for (const element of elements) this.#observer.observe(element);
  }
  stop(): void {
    this.#observer?.disconnect();
  }
}

const firstOf = (one: Element, other: Element) => (one.compareDocumentPosition(other) & Node.DOCUMENT_POSITION_FOLLOWING ? one : other);
/** How far down in the view a page has to reach to be the one that is read. */
export const READING_LINE = 0.6;
const steps = Array.from({ length: 21 }, (_, step) => step / 20);

/** Tells the store which page is on the screen, in either view. */
export class PageTracking {
  private readonly pageInSight = new Tracker();
  private readonly placeInPage = new Tracker();
  private readonly markers = new Tracker();
  private readonly markersInSight = new Set<Element>();

  constructor(private readonly rootStore: RootStore) {}

  observePDFScroll = (): void => {
    // The pages are drawn a moment after the store has changed.
    setTimeout(() => {
      const { pdfViewByImages: view } = this.rootStore;
      const pages = document.querySelectorAll(`[id^="${pageBoxId}"]`);
      // A line, which no two pages cross: a page that leaves a band would still count when the other one has never left it.
      const rootMargin = `-${READING_LINE * 100}% 0px -${99.9 - READING_LINE * 100}% 0px`;
      const seePage: See = (entries) => {
        const last = entries.findLast(({ isIntersecting }) => isIntersecting);
        const { width = 0, height = 0 } = last?.boundingClientRect ?? {};
        if (last && width && height) view.setPageNum(Number(last.target.id.slice(pageBoxId.length)));
      };
      this.pageInSight.watch(pages, seePage, { root: view.viewContainer, rootMargin });

      const seePlace: See = (entries) => {
        const own = entries.findLast(({ isIntersecting, target }) => isIntersecting && target.id === pageBoxId + view.pageNum);
        if (!own) return;
        const { top, height } = own.boundingClientRect;
        view.PDFScrollPercentage = Math.round((Math.abs(top - own.intersectionRect.top) / height) * 100);
      };
      this.placeInPage.watch(pages, seePlace, { root: view.viewContainer, threshold: steps });
    });
  };

  /** The pages and lines of the converted text tell by their markers which of them are on the screen. */
  observeText = (): void => {
    const { pdfViewByImages: view } = this.rootStore;
    this.markersInSight.clear();
    const see: See = (entries) => {
      for (const { isIntersecting, target } of entries) {
        if (isIntersecting) this.markersInSight.add(target);
        else this.markersInSight.delete(target);
      }
      const begun = [...this.markersInSight].flatMap(({ className }) => pageOfMarker(className) || []);
      view.setPageNum(begun.length ? Math.min(...begun) : (this.topPlace?.page ?? view.pageNum));
    };
    this.markers.watch(markersInPlace(document, '[class*="preview-uuid-"]'), see, { root: view.previewContainer });
  };
  /** The place of the first line in sight. In the order of the text: the second column of a page begins higher than the first one ends. */
  get topPlace(): Place | undefined {
    const lines = [...this.markersInSight].filter(({ className }) => !pageOfMarker(className));
    return lines.length ? placeOf(lines.reduce(firstOf).className) : undefined;
  }

  stop(): void {
    for (const tracker of [this.pageInSight, this.placeInPage, this.markers]) tracker.stop();
    this.markersInSight.clear();
  }
}
