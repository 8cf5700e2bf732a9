import { debounce } from 'lodash-es';
import { DOC_POSITION_SAVE_DELAY_MS } from '../../core/constants';
import { setTabItem, takeTabItem } from '../../core/util/storage';
import { findNearest } from '../../core/util/text';
import type { RootStore } from '../../root/root-store';
import { isAtHit } from './search-hit';

/** So many characters on either side tell where the cursor stands, though somebody else has written above it meanwhile. */
const reach = 40;
const keyOf = (id: string) => `cursor-${id}`;

/** Keeps the place at which each document is written, for this tab: whoever comes back types on at once. */
export const cursorKeeper = (root: RootStore) =>
  debounce(() => {
    const { editorUI } = root;
    const { loadedDocumentId: id, state } = editorUI;
    if (!id || !editorUI.isDomManipulationEnabled || !editorUI.getScrollInfo().clientHeight || isAtHit(editorUI)) return;
    const at = editorUI.getCursor();
    const [before, after] = [state.sliceDoc(Math.max(at - reach, 0), at), state.sliceDoc(at, at + reach)];
    // Whoever has scrolled away from it goes on where he reads.
    if (editorUI.isInSight(at)) setTabItem(keyOf(id), JSON.stringify({ at, before, after }));
    else takeTabItem(keyOf(id));
  }, DOC_POSITION_SAVE_DELAY_MS);

/** The offset at which the document was written last, if that place is still there. */
export function takeKeptCursor(id: string, text: string): number | undefined {
  const kept = takeTabItem(keyOf(id));
  if (!kept) return undefined;
  const { at, before, after } = JSON.parse(kept);
  const place = findNearest(text, before + after, at - before.length);
  return place === undefined ? undefined : place + before.length;
}
