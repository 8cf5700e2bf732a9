import { ArrowLeft, Ellipsis } from 'lucide-react';
import { observer } from 'mobx-react-lite';
import { useTranslation } from 'react-i18next';
import type { QuenloFile } from '../../core/files/quenlo-file';
import { DropdownMenu, FolderIcon, IconButton, ignoreSecondClick, useDevice } from '../../kit';
import styles from './dialogs.module.css';

interface Props {
  currentFolder: QuenloFile;
  onFolderClick: (folder: QuenloFile) => void;
}

/** The way down to a folder. Two levels above it are shown, all others wait in a menu; phones go back one at a time. */
export const FolderBreadcrumb = observer(({ currentFolder, onFolderClick }: Props) => {
  const { t } = useTranslation();
  const { isSmallScreen } = useDevice();
  const titleOf = (folder: QuenloFile) => (folder.id ? folder.title : t('files'));
  const above = currentFolder.foldersPath.slice(0, -1);
  const parent = above.at(-1);
  const current = <b title={titleOf(currentFolder)}>{titleOf(currentFolder)}</b>;

  if (isSmallScreen)
    return (
      <nav className={styles.path} aria-label={t('folder')}>
        {parent && <IconButton icon={<ArrowLeft />} label={t('back')} onClick={() => onFolderClick(parent)} />}
        {current}
      </nav>
    );
  const hidden = above.length > 2 ? above.slice(0, -1) : [];
  const items = hidden.map((folder, level) => ({
    text: titleOf(folder),
    icon: FolderIcon,
    level,
    onClick: () => onFolderClick(folder),
  }));
  return (
    <nav className={styles.path} aria-label={t('folder')}>
      {hidden.length > 0 && (
        <>
          <DropdownMenu items={items}>
            <IconButton icon={<Ellipsis />} label={t('files')} size="small" />
          </DropdownMenu>
          <span>/</span>
        </>
      )}
      {above.slice(hidden.length).map((folder) => (
        <span key={folder.id} className={styles.above}>
          <button type="button" title={titleOf(folder)} onClickCapture={ignoreSecondClick} onClick={() => onFolderClick(folder)}>
            {titleOf(folder)}
          </button>
          <span>/</span>
        </span>
      ))}
      {current}
    </nav>
  );
});
