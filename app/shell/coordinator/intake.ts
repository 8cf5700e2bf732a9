import { UploadItemType } from '../../core/enums';
import { customError } from '../../core/errors/errors';
import { getFileExtension } from '../../core/files/file-names';
import { assertSupportedFiles, isTextFileExtension } from '../../core/files/file-rules';
import type { RootStore } from '../../root/root-store';

/** Files dropped anywhere in the application, or onto the editor. */
export async function onDrop({ uiStore, errors, detector, editorUI }: RootStore, event: DragEvent): Promise<void> {
  if (!detector.isOnline || !event.dataTransfer?.types.includes('Files')) return;
  try {
    assertSupportedFiles(event.dataTransfer);
    event.stopPropagation();
    event.preventDefault();
    if (uiStore.currentFile?.isNote || uiStore.currentFile?.isArticle) editorUI.setCursorToCoordinates(event.clientX, event.clientY);
    await uiStore.onPasteFiles(event.dataTransfer.items);
  } catch (error) {
    errors.checkError(error);
  }
}

export async function onDocumentPaste({ uiStore, detector }: RootStore, event: ClipboardEvent): Promise<void> {
  const target = event.target as HTMLElement;
  const isField = /^(input|textarea|select)$/i.test(target.tagName);
  if (isField || !detector.isOnline || !event.clipboardData?.files.length) return;
  event.stopPropagation();
  event.preventDefault();
  await uiStore.onPasteFiles(event.clipboardData.items);
}

/** Text files become notes. What else there is among the files gets a notice that says why nothing comes of it. */
export async function onPasteFiles(
  { uiStore, notes, fileUploadNotification }: RootStore,
  items?: DataTransferItemList | null,
): Promise<void> {
  // Read before anything is awaited: the browser empties the list when the event is over.
  const files = [...(items ?? [])].map((item) => item.getAsFile()).filter((file) => file !== null);
  const isText = (file: File) => isTextFileExtension(getFileExtension(file.name));
  const texts = files.filter(isText);
  if (texts.length > 0 && !(await uiStore.currentData.checkForUnsavedChanges())) return;
  for (const file of files.filter((other) => !isText(other))) {
    const refusal = new customError('Only md, tex and txt files are supported by this version.', 'file-upload');
    fileUploadNotification.pushCustomErrorToNotificationData(file, UploadItemType.none, refusal);
  }
  if (texts.length > 0) await notes.uploadNotes(texts, true);
}
