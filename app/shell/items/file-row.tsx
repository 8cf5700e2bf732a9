import { observer } from 'mobx-react-lite';
import { type Ref, useState } from 'react';
import type { QuenloFile } from '../../core/files/quenlo-file';
import { useStores } from '../../core/use-stores';
import { Checkbox, classNames } from '../../kit';
import { FileContextMenu } from './file-context-menu';
import { useFileDrag } from './file-drag';
import { FileItemLink } from './file-item-link';
import { FileKindIcon } from './file-kind-icon';
import styles from './file-row.module.css';
import { FileTitleInput } from './file-title-input';
import { PdfConvertBox } from './pdf-convert-box';
import { PdfConversionProgress, PdfStatusIcon } from './pdf-state';
import { useUnseenTouch } from './unseen-touch';

interface Props {
  item: QuenloFile;
  /** What a drag over the page has to do with the row. */
  drag?: { dragRef: Ref<HTMLDivElement>; isDragged: boolean; isTarget: boolean };
}

export const FileRow = observer(({ item, drag }: Props) => {
  const { uiStore } = useStores();
  const { fileSelectionModeEnabled: selecting } = uiStore;
  const [menuIsOpen, setMenuIsOpen] = useState(false);
  const unseenTouch = useUnseenTouch();

  if (item.pdfConversionNotificationIsVisible) return <PdfConvertBox item={item} />;
  const showsProgress = item.isPdf && item.pdfIsShowConversionProgress && !item.pdfHasError;
  const isInUse = selecting ? item.isSelected : item.isActive;
  const isRenaming = item.isRenaming && !selecting;
  return (
    <div
      ref={drag?.dragRef}
      id={item.menuSidebarFilesItemId}
      className={classNames(
        styles.row,
        (isInUse || drag?.isTarget) && `${styles.inUse} index-mark`,
        menuIsOpen && styles.menuOpen,
        drag?.isDragged && styles.dragged,
        showsProgress && styles.withProgress,
      )}
    >
      {selecting && (
        <span className={styles.check}>
          <Checkbox checked={item.isSelected} disabled={!item.isSelectable} onChange={() => item.toggleSelection()} label={item.title} />
        </span>
      )}
      {isRenaming ? (
        <FileTitleInput
          icon={<FileKindIcon item={item} />}
          defaultName={item.titleWithoutExtension}
          isPdf={item.isPdf}
          onSubmit={uiStore.onUpdateFileTitle}
          onDropEditMode={uiStore.onDropFileTitleEditMode}
        />
      ) : (
        <FileItemLink item={item} />
      )}
      {showsProgress && <PdfConversionProgress item={item} />}
      {item.isPdf && <PdfStatusIcon item={item} />}
      {!selecting && (
        // Hidden, not gone: the focus comes back to its button.
        <span hidden={isRenaming} className={styles.more} {...unseenTouch}>
          <FileContextMenu item={item} onVisibleChange={setMenuIsOpen} />
        </span>
      )}
    </div>
  );
});

/** The row of a list in which items lie in folders. */
export const MovableFileRow = observer(({ item }: { item: QuenloFile }) => <FileRow item={item} drag={useFileDrag(item)} />);
