import type { RootStore } from '../../root/root-store';

export function onEnableFileSelectionMode({ uiStore, notesSearch }: RootStore): void {
  // What a search hides could not be selected.
  if (uiStore.screen.tabNotesIsActive) notesSearch.clear();
  uiStore.enableFileSelectionMode();
}
