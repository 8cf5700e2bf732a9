import { ChevronDown } from 'lucide-react';
import { observer } from 'mobx-react-lite';
import { useTranslation } from 'react-i18next';
import { useStores } from '../../core/root/context';
import { ActionSheetHeader, useCustomSheet } from '../../kit';
import { colorByIndex } from './author-colours';
import { groupRevisionsByDay } from './hooks';
import { revisionTimeOf12Hours } from './revision-dates';
import { RevisionAuthor, RevisionDayGroup, RevisionListItem } from './revision-list';
import styles from './select-version-bar.module.css';

/** Names the revision that is shown, and opens the list of all. */
export const SelectVersionBar = observer(() => {
  const { revisionList, uiStore } = useStores();
  const { t } = useTranslation();
  const { showCustomSheet, closeLatest } = useCustomSheet();
  const { result } = uiStore.revisionUI.selectedRevision;
  if (!result) return null;
  const pick = () => showCustomSheet({ content: <VersionPickerSheet close={closeLatest} /> });
  return (
    <button type="button" className={styles.bar} onClick={pick}>
      <span>{t('select_version')}:</span>
      <strong>{revisionList.revisionNames.get(result.id) || revisionTimeOf12Hours(result.date)}</strong>
      <ChevronDown size={20} aria-hidden="true" />
    </button>
  );
});

export const VersionPickerSheet = observer(({ close }: { close: () => void }) => {
  const { revisionAuthors, revisionList, uiStore } = useStores();
  const { t } = useTranslation();
  const { revisionUI } = uiStore;
  const choose = (id: number) => {
    revisionUI.selectedVersion = id;
    close();
  };
  return (
    <>
      <ActionSheetHeader title={t('select_version')} />
      {groupRevisionsByDay().map(({ heading, revisions }) => (
        <RevisionDayGroup key={heading} heading={heading}>
          {revisions.map(({ id, date, author }) => (
            <RevisionListItem
              key={id}
              date={date}
              name={revisionList.revisionNames.get(id) ?? ''}
              isCurrentVersion={id === revisionUI.currentVersion}
              selected={id === revisionUI.selectedVersion}
              selectedStyle="checkmark"
              onClick={() => choose(id)}
            >
              <RevisionAuthor color={colorByIndex(author)} name={revisionAuthors.authors.get(author) ?? t('unknown_author')} />
            </RevisionListItem>
          ))}
        </RevisionDayGroup>
      ))}
    </>
  );
});
