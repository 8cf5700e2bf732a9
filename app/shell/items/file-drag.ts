import { useEffect } from 'react';
import { useDrag, useDrop } from 'react-dnd';
import { getEmptyImage } from 'react-dnd-html5-backend';
import type { QuenloFile } from '../../core/files/quenlo-file';
import { useStores } from '../../core/use-stores';

export const FILES_TYPE = 'quenlo-files';

export interface FileDragPayload {
  /** The item on which the drag began comes first. */
  files: QuenloFile[];
}

/** A folder can't go into itself, into what lies inside it, or to where it is already. */
export function folderTakes(folder: QuenloFile, files: QuenloFile[]): boolean {
  return files.every(
    (file) => !file.isFolder || (file.id !== folder.id && file.folderId !== folder.id && !folder.findParentFolderById(file.id)),
  );
}

/** Rows can be dragged, and folders take them. */
export function useFileDrag(item: QuenloFile) {
  const { uiStore } = useStores();

  const [{ isDragged }, drag, preview] = useDrag({
    type: FILES_TYPE,
    canDrag: item.isMovable && !item.isRenaming,
    item: (): FileDragPayload => {
      const others = item.isSelected ? uiStore.selectedFiles.filter((file) => file.key !== item.key) : [];
      return { files: [item, ...others] };
    },
    collect: (monitor) => ({
      isDragged: !!(monitor.getItem() as FileDragPayload | null)?.files?.some((file) => file.key === item.key),
    }),
  });
  const [{ isTarget }, drop] = useDrop({
    accept: FILES_TYPE,
    canDrop: ({ files }: FileDragPayload) => item.isFolder && folderTakes(item, files),
    drop: ({ files }) => {
      uiStore.onDropFilesToFolder(files, item);
    },
    collect: (monitor) => ({ isTarget: monitor.isOver() && monitor.canDrop() }),
  });

  // `FileDragLayer` draws the preview.
  useEffect(() => {
    preview(getEmptyImage());
  }, [preview]);
  const dragRef = (row: HTMLElement | null) => {
    drag(drop(row));
  };
  return { dragRef, isDragged, isTarget };
}
