import type { RootStore } from '../../root/root-store';

export function onSidebarContainerDidMount({ scroll }: RootStore, container: HTMLElement): void {
  container.addEventListener('mouseleave', scroll.unFreezeScrolling);
}
export function onSidebarContainerWillUnmount({ scroll }: RootStore, container: HTMLElement): void {
  container.removeEventListener('mouseleave', scroll.unFreezeScrolling);
}
export function onSidebarVisibilityChangedForSidebar({ uiStore, loaders }: RootStore): void {
  if (!uiStore.screen.sidebarTabsClosed && uiStore.noDocumentsToEdit) loaders.setLoading(false);
}
export function onMenuSidebarNotesDidMount({ uiStore }: RootStore): void {
  uiStore.currentData.resetRenamingFile();
  const list = document.getElementById('notes$Menu');
  const selected = list?.querySelector<HTMLElement>('[aria-current]');
  if (list && selected) list.scrollTop = selected.offsetTop - 50;
}
