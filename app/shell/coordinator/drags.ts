import { runInAction } from 'mobx';
import { IS_SAFARI } from '../../core/device';
import { hasDroppedFiles } from '../../core/files/file-rules';
import type { RootStore } from '../../root/root-store';

// What is dragged over the page. Places that take files light up while there are any.

export function onDragEnter({ uiStore, detector }: RootStore, event: DragEvent): void {
  if (!detector.isOnline) return;
  event.preventDefault();
  runInAction(() => {
    uiStore.dragOversCount++;
    // Safari tells what a drag carries only when it is dropped.
    uiStore.isDraggingFiles = IS_SAFARI || (!!event.dataTransfer && hasDroppedFiles(event.dataTransfer));
  });
}

export function onDragLeave({ uiStore }: RootStore, event: DragEvent): void {
  event.preventDefault();
  // Out of the window. An element that went from under the pointer never told that it was left.
  if (!event.relatedTarget) uiStore.onDragEnd();
  else runInAction(() => uiStore.dragOversCount > 0 && uiStore.dragOversCount--);
}

/** Without this the browser refuses the drop, or opens the file in place of the page. */
export function onDragOver({ uiStore }: RootStore, event: DragEvent): void {
  // The lists have answered for their rows.
  if (event.defaultPrevented) return;
  event.preventDefault();
  if (!uiStore.isDraggingFiles && event.dataTransfer) event.dataTransfer.dropEffect = 'none';
}

/** Dropped, or out of the window. */
export function onDragEnd({ uiStore }: RootStore): void {
  runInAction(() => {
    uiStore.dragOversCount = 0;
    uiStore.isDragOverFiles = false;
  });
}
