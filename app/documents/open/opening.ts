import { appHistory } from '../../core/router/app-history';
import type { RootStore } from '../../root/root-store';

/** Only the document that was asked for last may open: replies arrive in any order. Tells whether this one still is it. */
export function beginOpening({ loaders, uiStore: { currentData } }: RootStore): () => boolean {
  const turn = Symbol('opening');
  currentData.openingTurn = turn;
  currentData.isLoadingOpenNoteByEdit = false;
  return () => {
    if (currentData.openingTurn === turn) return true;
    if (!currentData.openingTurn) {
      // The user went where no document is: nobody else takes the loaders away.
      loaders.hideMainLoading();
      loaders.setLoadingEditor(false);
    }
    return false;
  };
}

/**
 * Another document could not be loaded, and this one is still there, ready to be written into. So the address goes back to it, and
 * a phone, which shows no title beside the text, to the list. False when no document was open.
 */
export function stayWithOpenDocument({ uiStore: { currentData, currentFile, screen } }: RootStore): boolean {
  if (!currentFile) return false;
  if (location.pathname !== currentFile.defaultOpenUrl) {
    screen.backToListOnMobile();
    currentData.staysWith = currentFile.id;
    appHistory.replace(currentFile.defaultOpenUrl);
  }
  return true;
}
