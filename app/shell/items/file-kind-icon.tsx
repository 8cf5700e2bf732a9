import { observer } from 'mobx-react-lite';
import type { ComponentType } from 'react';
import type { QuenloFile } from '../../core/files/quenlo-file';
import { ArticleIcon, DraftArticleIcon, FolderIcon, KivoIcon, NoteIcon, PdfIcon, SharedNoteIcon } from '../../kit';
import styles from './file-row.module.css';

const iconOf = (item: QuenloFile): ComponentType =>
  ({
    folder: FolderIcon,
    note: item.isSharedFile ? SharedNoteIcon : NoteIcon,
    article: item.articleIsPublished ? ArticleIcon : DraftArticleIcon,
    pdf: PdfIcon,
    kivo: KivoIcon,
  })[item.type];

/** What kind of item it is. Somebody else's note shows whose it is. */
export const FileKindIcon = observer(({ item }: { item: QuenloFile }) => {
  const Icon = iconOf(item);
  return (
    <span className={styles.kind}>
      {item.isNote && item.isSharedWithMeFile ? (
        <span role="img" className={styles.avatar} title={item.owner} aria-label={item.owner}>
          {item.owner[0]?.toUpperCase()}
        </span>
      ) : (
        <Icon />
      )}
    </span>
  );
});
