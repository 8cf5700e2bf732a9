import type { RootStore } from '../../root/root-store';

/**
 * Only the document that was asked for last may open: replies arrive in any order. Tells whether this one still is it.
 * `fromList` keeps the editor from taking keys until `opening` is cleared.
 */
export function beginOpening(
  { loaders, uiStore: { currentData } }: RootStore,
  fromList?: { id: string; isArticle: boolean },
): () => boolean {
  const turn = Symbol('opening');
  currentData.openingTurn = turn;
  currentData.opening = fromList;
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
