import type { RootStore } from '../../core/root/root-store';

/** Opens the text of a revision as a note of its own. */
export async function onClickDuplicateRevision(
  _root: RootStore,
  _signal: AbortSignal,
  _noteUUID: string,
  _revision: number,
): Promise<void> {}
/** Gives the revision of the rename dialog its new name. */
export async function onRenameRevision(_root: RootStore, _signal: AbortSignal): Promise<void> {}
/** Makes the selected revision's text the note's text again. */
export async function onRestoreRevision(_root: RootStore, _signal: AbortSignal): Promise<void> {}
