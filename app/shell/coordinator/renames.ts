import type { QuenloFile } from '../../core/files/quenlo-file';
import type { RootStore } from '../../root/root-store';

/** Wide screens rename in the row itself, small ones in a dialog. */
async function startRename({ uiStore }: RootStore, file: QuenloFile, openDialog: (file: QuenloFile) => void) {
  if (!(await uiStore.currentData.checkForUnsavedChanges(false))) return;
  if (uiStore.screen.isSmallScreen) openDialog(file);
  else uiStore.currentData.setRenamingFile(file);
}

export async function onRenameFileClicked(root: RootStore, file: QuenloFile): Promise<void> {
  if (file.isFolder) await onRenameFolderClicked(root, file);
  else if (file.isNote) await onMenuItemNotesSetRenameMode(root, file);
  else console.warn('[UIStore.onRenameFileClicked]', 'Unknown file type', file.type);
}
export async function onRenameFolderClicked(root: RootStore, folder: QuenloFile): Promise<void> {
  await startRename(root, folder, root.modal.openRenameFolderModal);
}
export async function onMenuItemNotesSetRenameMode(root: RootStore, note: QuenloFile): Promise<void> {
  await startRename(root, note, root.modal.openRenameNoteModal);
}

export async function onUpdateFileTitle({ uiStore, files }: RootStore, title: string): Promise<void> {
  if (title.trim() && uiStore.renamingFile) await files.renameFile(uiStore.renamingFile, title);
}
export function onDropFileTitleEditMode({ uiStore }: RootStore): void {
  uiStore.currentData.resetRenamingFile();
}

export async function onAcceptNoteRename({ notes, modal }: RootStore, title: string): Promise<void> {
  if (!notes.isRenamingNote) await notes.renameNote(title, false, modal.note?.id, modal.closeRenameNoteModal);
}

/** The title field of the navbar: `finishedActively` when the user pressed Enter and goes on writing. */
export async function onAcceptCurrentNoteRename(root: RootStore, value: string, before: string, finishedActively = false): Promise<void> {
  const { notes, modal, uiStore, editorUI } = root;
  const title = value.trim();
  if (notes.isRenamingNote || title === before) return;
  uiStore.screen.setTitle(title);
  notes.renameNote(title, true, uiStore.currentFile?.id);
  modal.closeRenameCurrentNoteModal();
  if (finishedActively) editorUI.focus();
}

export async function onAcceptFolderRename({ files, modal }: RootStore, name: string): Promise<void> {
  if (!files.isRenamingFolder && modal.folder) await files.renameFolder(modal.folder, name, modal.closeRenameFolderModal);
}

export function onClickRenameRevision({ uiStore: { revisionUI }, revisionList, modal }: RootStore, revision: number): void {
  revisionUI.renamingVersion = revision;
  revisionUI.renamingName = revisionList.revisionNames.get(revision) ?? '';
  modal.openRenameRevision();
}
