import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { QuenloFile } from '../../core/files/quenlo-file';
import { useStores } from '../../core/use-stores';
import { Checkbox, classNames } from '../../kit';
import { FileContextMenu } from './file-context-menu';
import { useFileDrag } from './file-drag';
import { FileItemLink } from './file-item-link';
import styles from './file-row.module.css';
import { FileTitleInput } from './file-title-input';

export const FileRow = observer(({ item }: { item: QuenloFile }) => {
  const { uiStore } = useStores();
  const { fileSelectionModeEnabled: selecting } = uiStore;
  const [menuIsOpen, setMenuIsOpen] = useState(false);
  const { dragRef, isDragged, isTarget } = useFileDrag(item);

  // What can't be chosen would only be in the way.
  if (selecting && !item.isSelectable) return null;
  const isInUse = selecting ? item.isSelected : item.isActive;
  const isRenaming = item.isRenaming && !selecting;
  return (
    <div
      ref={dragRef}
      id={item.menuSidebarFilesItemId}
      className={classNames(
        styles.row,
        (isInUse || isTarget) && `${styles.inUse} index-mark`,
        menuIsOpen && styles.menuOpen,
        isDragged && styles.dragged,
      )}
    >
      {selecting && <Checkbox checked={item.isSelected} onChange={() => item.toggleSelection()} label={item.title} />}
      {isRenaming ? <FileTitleInput item={item} /> : <FileItemLink item={item} />}
      {!selecting && (
        // Hidden, not gone: the focus comes back to its button.
        <span hidden={isRenaming}>
          <FileContextMenu item={item} onVisibleChange={setMenuIsOpen} />
        </span>
      )}
    </div>
  );
});
