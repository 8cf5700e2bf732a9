import type { RootStore } from '../../root/root-store';

/** Opens the browser's file chooser. Emptied first, so that the same file can be chosen again. */
export function chooseFiles(input: HTMLInputElement | null) {
  if (!input) return;
  input.value = '';
  input.click();
}

export async function onCreateNewNoteFromFile({ uiStore }: RootStore): Promise<void> {
  if (await uiStore.currentData.checkForUnsavedChanges(false)) chooseFiles(uiStore.noteUploadInput);
}
export async function onNoteUploadInputChanged({ notes }: RootStore, input: HTMLInputElement): Promise<void> {
  if (input.files?.length) await notes.uploadNotes([...input.files], true);
}
