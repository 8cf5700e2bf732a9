import { i18n } from 'locales';
import type { QuenloFile } from '../../core/files/quenlo-file';
import type { RootStore } from '../../root/root-store';

export function onMoveSelectedFilesToFolderClicked({ uiStore, modal }: RootStore): void {
  if (uiStore.selectedFiles.length > 0) modal.openMoveFilesModal(uiStore.selectedFiles);
}
export function onMoveSelectedFilesToFolderClickedOnSmallScreen({ uiStore, modal }: RootStore): void {
  if (uiStore.selectedFiles.length > 0) modal.openMoveFilesActionSheet(uiStore.selectedFiles);
}
export function onMoveFileToFolderClicked({ modal }: RootStore, file: QuenloFile): void {
  modal.openMoveFileModal(file);
}
export function onMoveFileToFolderClickedOnSmallScreen({ modal }: RootStore, file: QuenloFile): void {
  modal.openMoveFileActionSheet(file);
}

async function move({ uiStore, files }: RootStore, items: QuenloFile[], folderId: string, undoing = false) {
  uiStore.clearLastOperationSummary();
  files.setUndoingMove(undoing);
  await files.moveFilesToFolder(items, folderId);
  uiStore.setMoveOperationSummary();
}

export async function onAcceptFileMove(root: RootStore, folder: QuenloFile): Promise<void> {
  const { files, modal, uiStore } = root;
  const items = [...modal.filesToMove];
  if (files.isMovingFiles || !items[0] || items[0].folderId === folder.id) return;
  modal.closeMoveFileModal(items[0].folder);
  await move(root, items, folder.id);
  uiStore.disableFileSelectionMode();
}

export function onRejectFileMove({ modal }: RootStore): void {
  modal.closeMoveFileModal();
}

/** Rows dragged onto a folder. */
export async function onDropFilesToFolder(root: RootStore, dragged: QuenloFile[], folder: QuenloFile): Promise<void> {
  const { files, modal, uiStore } = root;
  const items = dragged.filter((item) => item.isMovable);
  if (files.isMovingFiles || !items[0]) return;
  modal.setFilesToMove(items);
  modal.setUndoMoveFolder(items[0].folder);
  await move(root, items, folder.id);
  uiStore.disableFileSelectionMode();
}

export async function onUndoFileMove(root: RootStore): Promise<void> {
  const { files, modal } = root;
  if (files.isMovingFiles || modal.filesToMove.length === 0) return;
  await move(root, [...modal.filesToMove], modal.undoMoveFolder?.id ?? '', true);
}

export function onCheckFileMove({ uiStore, modal }: RootStore): void {
  if (modal.filesToMove[0]) openFileInFolder(uiStore.rootStore, modal.filesToMove[0]);
  uiStore.clearLastOperationSummary();
}

export function openFileInFolder({ uiStore, files }: RootStore, file: QuenloFile): void {
  uiStore.screen.setActiveTabFiles();
  files.setCurrentFolder(file.folder);
  files.scrollToFile(file.id, 'start');
}

export function onOpenCurrentFileInFolder({ uiStore }: RootStore): void {
  if (uiStore.currentFile) openFileInFolder(uiStore.rootStore, uiStore.currentFile);
  else console.warn('[UIStore.onOpenCurrentFileInFolder]', 'Currently opened file not found');
}

export function setMoveOperationSummary({ uiStore, files, modal }: RootStore): void {
  if (files.isUndoingMove) {
    uiStore.setLastOperationSummary(i18n.t('operation_summary.move_undone'));
    return;
  }
  uiStore.setLastOperationSummary(i18n.t('operation_summary.n_files_moved', { count: modal.filesToMove.length }), [
    { title: i18n.t('undo'), onClick: uiStore.onUndoFileMove },
    { title: i18n.t('check'), onClick: uiStore.onCheckFileMove },
  ]);
}
