import { observer } from 'mobx-react-lite';
import { useTranslation } from 'react-i18next';
import { useStores } from '../../core/use-stores';
import { colorByIndex } from './author-colours';
import { groupRevisionsByDay } from './hooks';
import { RevisionAuthor, RevisionDayGroup, RevisionListItem } from './revision-list';
import { RevisionMoreActions } from './revision-more-actions';

interface RevisionPickerProps {
  selectedStyle: 'highlight' | 'checkmark';
  /** Each revision has its own menu. */
  hasMoreActions?: boolean;
  onChosen?: () => void;
}

/** All revisions of the note whose history is shown; a click shows one of them. */
export const RevisionPicker = observer(({ selectedStyle, hasMoreActions, onChosen }: RevisionPickerProps) => {
  const { revisionAuthors, revisionList, uiStore } = useStores();
  const { t } = useTranslation();
  const { revisionUI } = uiStore;
  const choose = (id: number) => {
    revisionUI.selectedVersion = id;
    onChosen?.();
  };
  return groupRevisionsByDay().map(({ heading, revisions }) => (
    <RevisionDayGroup key={heading} heading={heading}>
      {revisions.map(({ id, date, author, noteUUID }) => (
        <RevisionListItem
          key={id}
          date={date}
          name={revisionList.revisionNames.get(id) ?? ''}
          isCurrentVersion={id === revisionUI.currentVersion}
          selected={id === revisionUI.selectedVersion}
          selectedStyle={selectedStyle}
          moreAcionsButton={hasMoreActions && <RevisionMoreActions noteUUID={noteUUID} revisionID={id} />}
          onClick={() => choose(id)}
        >
          <RevisionAuthor color={colorByIndex(author)} name={revisionAuthors.authors.get(author) ?? t('unknown_author')} />
        </RevisionListItem>
      ))}
    </RevisionDayGroup>
  ));
});
