import { observer } from 'mobx-react-lite';
import { useTranslation } from 'react-i18next';
import { useStores } from '../../core/use-stores';
import { Select } from '../../kit';
import styles from './lists.module.css';

interface Props<T extends string> {
  value: T;
  /** What a value shows: a key of the texts. */
  options: Record<T, string>;
  onSelect: (value: T) => void;
}

function ListFilter<T extends string>({ value, options, onSelect }: Props<T>) {
  const { t } = useTranslation();
  const entries = Object.entries<string>(options).map(([option, key]) => ({ value: option as T, label: t(key) }));
  return (
    <div className={styles.filter}>
      <Select value={value} options={entries} onChange={onSelect} label={t('list')} />
    </div>
  );
}

const owners = { owned: 'owned_by_me', shared: 'shared_with_me' };

export const FilesListFilter = observer(() => {
  const { files } = useStores();
  if (!files.currentFolderIsRoot) return null;
  return <ListFilter value={files.filesListType} options={{ all: 'all_files', ...owners }} onSelect={files.setFilesListType} />;
});
export const NotesListFilter = observer(() => {
  const { notes } = useStores();
  return <ListFilter value={notes.notesListType} options={{ all: 'all_notes', ...owners }} onSelect={notes.setNotesListType} />;
});
export const ArticlesListFilter = observer(() => {
  const { articles } = useStores();
  const options = { all: 'all', published: 'published', draft: 'draft' };
  return <ListFilter value={articles.articlesListType} options={options} onSelect={articles.setArticlesListType} />;
});
