import type { NoteTemplate } from '../../documents/notes/new-notes';
import type { RootStore } from '../../root/root-store';

export async function onCreateNewNote(root: RootStore): Promise<void> {
  const { uiStore, notes, modal } = root;
  if (!(await uiStore.currentData.checkForUnsavedChanges())) return;
  const folder = root.files.folderOfNewFiles;
  if (uiStore.screen.isSmallScreen) modal.openCreateNoteModal(folder);
  else await notes.createNewNoteAsync(notes.uniqueNoteName, () => scrollNotesToTop(root), '', true, folder);
}

/** The dialog of small screens. */
export async function onAcceptCreateNote(root: RootStore, title: string): Promise<void> {
  const { notes, modal } = root;
  if (notes.isCreatingNote) return;
  const close = modal.closerOf('isCreateNoteOpen');
  await notes.createNewNoteAsync(
    title,
    () => {
      scrollNotesToTop(root);
      close();
    },
    '',
    true,
    modal.parentFolderId,
  );
}

export async function onCreateNewNoteFromTemplate(root: RootStore, template: NoteTemplate): Promise<void> {
  if (!(await root.uiStore.currentData.checkForUnsavedChanges())) return;
  await root.notes.createTemplateNote(template, root.files.folderOfNewFiles || undefined);
  scrollNotesToTop(root);
}

const scrollNotesToTop = ({ scroll }: RootStore) => scroll.scrollToTop('notes$Menu');
