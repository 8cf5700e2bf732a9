import type { RootStore } from '../../root/root-store';
import { type Place, pageMarkerClass, pageOfMarker, placeOf } from './marked-text';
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

const steps = Array.from({ length: 21 }, (_, step) => step / 20);

/** Tells the store which page is on the screen, in either view. */
export class PageTracking {
  private readonly pageInSight = new Tracker();
  private readonly placeInPage = new Tracker();
  private readonly markedPage = new Tracker();
  private readonly markedLines = new Tracker();
  /** The markers of the converted text, and those that are on the screen. */
  private lines: Element[] = [];
  private readonly linesInSight = new Set<Element>();

  constructor(private readonly rootStore: RootStore) {}

  observePDFScroll = (): void => {
    // The pages are drawn a moment after the store has changed.
    setTimeout(() => {
      const { pdfViewByImages: view } = this.rootStore;
      const pages = document.querySelectorAll(`[id^="${pageBoxId}"]`);
      const height = view.viewContainer?.clientHeight ?? 0;
      const middle = height ? `-${Math.round(height * 0.6)}px 0px -${Math.floor(height * 0.4) - 1}px 0px` : '0px';
      const seePage: See = (entries) => {
        const last = entries.findLast(({ isIntersecting }) => isIntersecting);
        const { width = 0, height = 0 } = last?.boundingClientRect ?? {};
        if (last && width && height) view.setPageNum(Number(last.target.id.slice(pageBoxId.length)));
      };
      this.pageInSight.watch(pages, seePage, { rootMargin: middle });

      const seePlace: See = (entries) => {
        const own = entries.findLast(({ isIntersecting, target }) => isIntersecting && target.id === pageBoxId + view.pageNum);
        if (!own) return;
        const { top, height } = own.boundingClientRect;
        view.PDFScrollPercentage = Math.round((Math.abs(top - own.intersectionRect.top) / height) * 100);
      };
      this.placeInPage.watch(pages, seePlace, { root: view.viewContainer, threshold: steps });
    });
  };

  observePagePreviewScroll = (): void => {
    const { pdfViewByImages: view, preview } = this.rootStore;
    preview.renders.whenIdle(() => {
      if (!view.isQmdView) return;
      const see: See = (entries) => {
        for (const { isIntersecting, target } of entries) if (isIntersecting) view.setPageNum(pageOfMarker(target.className));
      };
      this.markedPage.watch(document.querySelectorAll(`[class^="${pageMarkerClass}"]`), see, { root: view.previewContainer });
    });
  };

  observeLines(): void {
    this.linesInSight.clear();
    const see: See = (entries) => {
      for (const { isIntersecting, target } of entries) {
        if (isIntersecting) this.linesInSight.add(target);
        else this.linesInSight.delete(target);
      }
    };
    this.lines = [...document.querySelectorAll('[class*="scroll-percentage-"]')];
    this.markedLines.watch(this.lines, see, {});
  }
  /** The place of the first line in sight. In the order of the text: the second column of a page begins higher than the first one ends. */
  get topPlace(): Place | undefined {
    const first = this.lines.find((line) => this.linesInSight.has(line));
    return first && placeOf(first.className);
  }

  stop(): void {
    for (const tracker of [this.pageInSight, this.placeInPage, this.markedPage, this.markedLines]) tracker.stop();
    this.lines = [];
    this.linesInSight.clear();
  }
}
