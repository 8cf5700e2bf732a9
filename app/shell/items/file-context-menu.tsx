import { Ellipsis, FolderInput, Pencil, Trash2 } from 'lucide-react';
import { observer } from 'mobx-react-lite';
import { useTranslation } from 'react-i18next';
import type { QuenloFile } from '../../core/files/quenlo-file';
import { useStores } from '../../core/use-stores';
import { DropdownMenu, IconButton, type MenuItem } from '../../kit';
import { useMoveSheet } from '../dialogs/move-sheet';
import styles from './file-row.module.css';

interface Props {
  item: QuenloFile;
  onVisibleChange: (visible: boolean) => void;
}

/** What else can be done with an item. */
export const FileContextMenu = observer(({ item, onVisibleChange }: Props) => {
  const { uiStore, files } = useStores();
  const { t } = useTranslation();
  const showMoveSheet = useMoveSheet();
  const { isSmallScreen, tabFilesIsActive } = uiStore.screen;

  const move = () => {
    if (!isSmallScreen) return uiStore.onMoveFileToFolderClicked(item);
    uiStore.onMoveFileToFolderClickedOnSmallScreen(item);
    showMoveSheet();
  };
  // The menu must not wait: what is asked about unsaved text would lie below it.
  const rename = () => void uiStore.onRenameFileClicked(item);
  const canMove = tabFilesIsActive && files.rootFolder.subfolders.length > 0 && item.isMovable;
  const items: (MenuItem | false)[] = [
    canMove && { text: t('move_to_folder'), icon: FolderInput, onClick: move },
    !item.isArticle && !item.isSharedWithMeFile && { text: t('rename'), icon: Pencil, onClick: rename },
    (!item.isArticle || item.articleIsDeletable) && {
      text: t('delete'),
      icon: Trash2,
      onClick: () => uiStore.onDeleteFileClicked(item),
      danger: true,
    },
  ];
  const shown = items.filter((entry) => entry !== false).map((entry) => ({ ...entry, closeOnClick: true }));
  return (
    <DropdownMenu
      items={shown}
      title={item.title}
      placement="bottomRight"
      actionSheetOptions={{ closable: true }}
      onVisibleChange={onVisibleChange}
    >
      <IconButton icon={<Ellipsis />} size="small" label={`More actions for ${item.title}`} tooltip={null} className={styles.more} />
    </DropdownMenu>
  );
});
