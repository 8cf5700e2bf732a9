import { History } from 'lucide-react';
import { observer } from 'mobx-react-lite';
import { useTranslation } from 'react-i18next';
import { useStores } from '../../core/root/context';
import { colorByIndex } from '../../documents/versions/author-colours';
import { groupRevisionsByDay as useRevisionsByDay } from '../../documents/versions/hooks';
import { RevisionAuthor, RevisionDayGroup, RevisionListItem } from '../../documents/versions/revision-list';
import { RevisionMoreActions } from '../../documents/versions/revision-more-actions';
import { Checkbox } from '../../kit';
import styles from './version-history-panel.module.css';

/** The versions of the note, beside what they changed. Only computers have the room for it. */
export const VersionHistoryPanel = observer(() => {
  const { uiStore } = useStores();
  const { t } = useTranslation();
  const { revisionUI, screen } = uiStore;
  if (!screen.isPC || screen.isSmallScreen) return null;
  return (
    <aside className={styles.panel} aria-label={t('version_history')}>
      <header className={styles.header}>
        <History aria-hidden="true" />
        <h2>{t('version_history')}</h2>
      </header>
      <VersionList />
      <footer className={styles.footer}>
        <Checkbox
          checked={revisionUI.compareMode}
          disabled={revisionUI.previousVersion === 0}
          onChange={(checked) => {
            revisionUI.compareMode = checked;
          }}
        >
          {t('show_changes')}
        </Checkbox>
      </footer>
    </aside>
  );
});

const VersionList = observer(() => {
  const { uiStore, revisionList, revisionAuthors } = useStores();
  const { t } = useTranslation();
  const { revisionUI } = uiStore;
  return (
    <div className={styles.list}>
      {useRevisionsByDay().map(({ heading, revisions }) => (
        <RevisionDayGroup key={heading} heading={heading}>
          {revisions.map(({ id, date, author, noteUUID }) => (
            <RevisionListItem
              key={id}
              date={date}
              name={revisionList.revisionNames.get(id) ?? ''}
              isCurrentVersion={id === revisionUI.currentVersion}
              selected={id === revisionUI.selectedVersion}
              selectedStyle="highlight"
              moreAcionsButton={<RevisionMoreActions noteUUID={noteUUID} revisionID={id} />}
              onClick={() => {
                revisionUI.selectedVersion = id;
              }}
            >
              <RevisionAuthor color={colorByIndex(author)} name={revisionAuthors.authors.get(author) ?? t('unknown_author')} />
            </RevisionListItem>
          ))}
        </RevisionDayGroup>
      ))}
    </div>
  );
});
