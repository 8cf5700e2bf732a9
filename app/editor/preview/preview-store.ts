import type { RootStore } from '../../core/root/root-store';
import type { RenderWorkerMessage, RenderWorkerReply } from '../worker/protocol';

/** The rendered text of the open document, and the worker that renders it. */
export class PreviewStore {
  worker: Worker | null = null;
  tocOpen = false;
  isLazyMode = false;
  canStopLazyMode = false;
  isLoading = false;
  tocHTML = '';
  rulerWidth = 0;
  lazyHtmlContent = '';
  mathEngineStyle = '';
  qmdStyle = '';
  isLoadMathEngineStyle = false;
  defaultPadding = '2.5em';
  /** The whole rendered document. It is put together when it is read: don't read it on every change. */
  htmlContent = '';

  constructor(readonly rootStore: RootStore) {}

  get isPreviewVisible(): boolean {
    return false;
  }

  /** Renders a document that was opened or loaded again. */
  convertToHtml(_content: string, _isShowToc = false, _isResize = true, _title = '', _authors = '', _contentStartLine = 0): void {}
  /** Renders the whole text after an edit, its front matter included. */
  convertToHtmlAllContent(_content: string, _previewUuid = ''): void {}
  convertToHtmlForExport(_content: string, _title: string): void {}
  /**
   * Resolves once `htmlContent` is the rendering of this very text: after 10 s at the latest, or when the rendering failed.
   * Whoever stores `htmlContent` beside a text waits for it.
   */
  async settle(_text: string): Promise<void> {}

  postMessageToWorker(_message: RenderWorkerMessage): void {}
  getMessageFromWorker(_event: MessageEvent<RenderWorkerReply | null>): void {}
  loadMathEngineStyle(): void {}
  setRulerWidth(): void {}
  openToc(): void {}
  closeToc(): void {}
  clearPreviewContentHtml(): void {}

  isLazyModeAllowed(): boolean {
    return false;
  }
  startLazyMode(): void {}
  stopLazyMode(): void {}
  updateLazyHtmlContent(_start = false): void {}
}
