import type { RootStore } from '../../root/root-store';

export function onOpenCreateFolderModal({ modal }: RootStore): void {
  modal.openCreateFolderModal();
}
export async function onAcceptCreateNewFolder({ files, modal }: RootStore, name: string): Promise<void> {
  if (files.isCreatingFolder) return;
  await files.createNewFolderInCurrentFolder(
    name,
    (folder) => {
      // Whoever has closed the dialog meanwhile stays where he is.
      if (!modal.isCreateFolderOpen) return;
      files.setCurrentFolder(folder);
      modal.closeCreateFolderModal();
    },
    (reason) => modal.setRefusedName(name, reason),
  );
}
export function onRejectCreateNewFolder({ modal }: RootStore): void {
  modal.closeCreateFolderModal();
}
