import type { RootStore } from '../../root/root-store';

export function onEnableFileSelectionMode({ uiStore, notesSearch, pdfsSearch }: RootStore): void {
  // What a search hides could not be selected.
  if (uiStore.screen.tabNotesIsActive) notesSearch.clear();
  if (uiStore.screen.tabPdfsIsActive) pdfsSearch.clear();
  uiStore.enableFileSelectionMode();
}
