import { i18n } from 'locales';
import type { QuenloFile } from '../../core/files/quenlo-file';
import type { RootStore } from '../../root/root-store';

export function onDeleteCurrentFile({ uiStore, modal }: RootStore): void {
  if (!uiStore.currentFile) return;
  uiStore.screen.setActiveTabNotes();
  modal.openDeleteFilesModal([uiStore.currentFile]);
}
export function onDeleteSelectedFiles({ uiStore, modal }: RootStore): void {
  modal.openDeleteFilesModal(uiStore.selectedFiles);
}
export function onDeleteFileClicked({ modal }: RootStore, file: QuenloFile): void {
  modal.openDeleteFilesModal([file]);
}

/** The dialog stays open while the deletion runs. */
export async function onAcceptDeleteFiles({ uiStore, files, modal }: RootStore): Promise<void> {
  if (uiStore.isDeletingFiles) return;
  uiStore.clearLastOperationSummary();
  const deleted = await files.deleteFiles(modal.filesToDelete);
  uiStore.disableFileSelectionMode();
  modal.closeDeleteFilesModal();
  if (deleted.length > 0) uiStore.setLastOperationSummary(i18n.t('operation_summary.n_files_deleted', { count: deleted.length }));
}

export function onDeleteCurrentKivo({ kivos, modal }: RootStore): void {
  if (kivos.currentKivo) modal.openKivoDeleteModal(kivos.currentKivo.id, kivos.currentKivo.title);
}
/** The dialog closes when the server has confirmed it. */
export async function onDeleteKivo({ kivos, modal }: RootStore): Promise<void> {
  await modal.deleteKivo(kivos.deleteKivo);
}

export function onRejectDeleteFiles({ modal }: RootStore): void {
  modal.closeDeleteFilesModal();
}
