import { observer } from 'mobx-react-lite';
import { useEffect } from 'react';
import { useTranslation } from 'react-i18next';
import { useStores } from '../../core/use-stores';
import { timeAgo } from '../time/relative-time';
import { useNow } from '../time/use-now';

export const EditedByLine = observer(({ date, author }: { date: Date; author: number }) => {
  const { uiStore, revisionAuthors } = useStores();
  const { t, i18n } = useTranslation();
  const now = useNow();
  const noteId = uiStore.currentFile?.id;
  const name = revisionAuthors.authors.get(author);
  useEffect(() => {
    // Without the names the line says that the author is unknown.
    if (noteId && !revisionAuthors.authors.has(author)) revisionAuthors.fetchEditors(noteId).catch(() => {});
  }, [revisionAuthors, noteId, author]);
  return <div>{t('edited_by', { date: timeAgo(date, now, i18n.language), author: name ?? t('unknown_author') })}</div>;
});
