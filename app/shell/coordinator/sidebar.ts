import type { RootStore } from '../../root/root-store';
import { ROW_HEIGHT } from '../lists/row-heights';

/** In px, above the open note: the row before it shows too. */
const ROOM_ABOVE = 50;

export function onSidebarContainerDidMount({ scroll }: RootStore, container: HTMLElement): void {
  container.addEventListener('mouseleave', scroll.unFreezeScrolling);
}
export function onSidebarContainerWillUnmount({ scroll }: RootStore, container: HTMLElement): void {
  container.removeEventListener('mouseleave', scroll.unFreezeScrolling);
}
export function onSidebarVisibilityChangedForSidebar({ uiStore, loaders }: RootStore): void {
  if (!uiStore.screen.sidebarTabsClosed && uiStore.noDocumentsToEdit) loaders.setLoading(false);
}
export function onMenuSidebarNotesDidMount({ notes, uiStore }: RootStore): void {
  uiStore.currentData.resetRenamingFile();
  const list = document.getElementById('notes$Menu');
  // By its number: the list has drawn its first rows only.
  const open = notes.findActiveListNoteIndex(uiStore.currentFile?.id ?? '');
  if (list && open >= 0) list.scrollTop = open * ROW_HEIGHT - ROOM_ABOVE;
}
