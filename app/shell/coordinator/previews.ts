import { DocEditorLayout, MainScreen } from '../../core/main-screen';
import { onPreviewLinkClick } from '../../editor/preview/links';
import { watchPreviewFont } from '../../editor/preview/preview-font';
import type { RootStore } from '../../root/root-store';

export function onPreviewContainerDidMount({ preview }: RootStore): void {
  preview.setRulerWidth();
  // Formulas of several lines are laid out for the column's width in letters, which changes when the preview's own font has loaded.
  watchPreviewFont().then(() => preview.followColumn());
}
export function onPreviewContainerDidMountAndRendered({ uiStore }: RootStore): void {
  uiStore.screen.closeSidebarOnMobile();
  addEventListener('click', onPreviewLinkClick);
}
export function onPreviewContainerWillUnmount(): void {
  removeEventListener('click', onPreviewLinkClick);
}
// The converted text of a PDF has the same links and formulas as a note.
export const onPdfQmdViewerDidMount = onPreviewContainerDidMount;
export const onPdfQmdViewerDidMountAndRendered = (): void => addEventListener('click', onPreviewLinkClick);
export const onPdfQmdViewerWillUnmount = onPreviewContainerWillUnmount;
export function onPreviewScroll({ uiStore, preview, scroll }: RootStore, pane: HTMLElement): void {
  const { screen, currentData } = uiStore;
  preview.stopLazyMode();
  if (!preview.isPreviewVisible || (screen.isSmallScreen && !screen.sidebarTabsClosed)) return;
  if (currentData.isEditMode) scroll.onScrollPreview();
  else scroll.onScrollToc(pane);
}
export function onSidebarVisibilityChangedForPreview({ uiStore, scroll }: RootStore): void {
  const { screen, currentData } = uiStore;
  if (!screen.isSmallScreen || !screen.sidebarTabsClosed || !currentData.isEditMode || !currentData.isPreviewNote) return;
  scroll.onScrollEditor();
  scroll.onScrollEditor.flush();
}
export function onDocEditorLayoutChangeForPreview({ uiStore, scroll }: RootStore): void {
  if (uiStore.screen.docEditorLayout === DocEditorLayout.ONE_PANE_EDITOR) return;
  scroll.onScrollPreview.flush();
  // The panes have their new widths only after this turn.
  setTimeout(() => {
    scroll.onScrollEditor();
    scroll.onScrollEditor.flush();
  });
}

export function onRoutePreviewPageDidMount({ uiStore }: RootStore): void {
  uiStore.currentData.saveContentToLocalStorage();
}
export async function onPreviewPageDidMount({ uiStore }: RootStore, userName: string, name: string): Promise<void> {
  uiStore.screen.closeSidebarOnMobile(true);
  try {
    await uiStore.currentData.getNoteForPreviewPage(userName, name);
  } catch (error) {
    console.error('Error from getNoteForPreviewPage', error);
  }
}
export function onPreviewPageMounted({ uiStore }: RootStore): void {
  uiStore.screen.setMainScreen(MainScreen.PREVIEW_NOTE, uiStore.currentFile);
}
export function onPreviewPageWillUnmount({ uiStore }: RootStore): void {
  uiStore.currentData.setIsPreviewNote(false);
}
export async function onRawPageDidMount({ uiStore }: RootStore, userName: string, name: string): Promise<void> {
  try {
    await uiStore.currentData.getNoteForRawPage(userName, name);
  } catch (error) {
    console.error('[UIStore.onRawPageDidMount]', 'Error from getNoteForRawPage', error);
  }
}
