import type { TFunction } from 'i18next';
import { observer } from 'mobx-react-lite';
import { useTranslation } from 'react-i18next';
import { useStores } from '../../core/use-stores';
import { colorByIndex } from './author-colours';
import { groupRevisionsByDay } from './hooks';
import { RevisionAuthor, RevisionDayGroup, RevisionListItem } from './revision-list';
import type { NoteRevision } from './revision-list-store';
import { RevisionMoreActions } from './revision-more-actions';

interface RevisionPickerProps {
  selectedStyle: 'highlight' | 'checkmark';
  /** Each revision has its own menu. */
  hasMoreActions?: boolean;
  onChosen?: () => void;
}

/** All revisions of the note whose history is shown; a click shows one of them. */
export const RevisionPicker = observer((props: RevisionPickerProps) => {
  const { currentVersion, selectedVersion } = useStores().uiStore.revisionUI;
  const { t } = useTranslation();
  return groupRevisionsByDay().map(({ heading, revisions }) => (
    <RevisionDayGroup key={heading} heading={heading}>
      {revisions.map((revision) => {
        const { id } = revision;
        const state = { isCurrentVersion: id === currentVersion, selected: id === selectedVersion };
        return <RevisionRow key={id} revision={revision} t={t} {...state} {...props} />;
      })}
    </RevisionDayGroup>
  ));
});

interface RevisionRowProps extends RevisionPickerProps {
  revision: NoteRevision;
  /** Changes with the language: then the row is drawn again, since its date is written in it. */
  t: TFunction;
  isCurrentVersion: boolean;
  selected: boolean;
}

/** An observer of its own is drawn again only when it changes: of thousands, a choice changes two. */
const RevisionRow = observer(({ revision, t, hasMoreActions, onChosen, ...state }: RevisionRowProps) => {
  const { revisionAuthors, revisionList, uiStore } = useStores();
  const { id, date, author, noteUUID } = revision;
  const choose = () => {
    uiStore.revisionUI.selectedVersion = id;
    onChosen?.();
  };
  return (
    <RevisionListItem
      date={date}
      name={revisionList.revisionNames.get(id) ?? ''}
      moreAcionsButton={hasMoreActions && <RevisionMoreActions noteUUID={noteUUID} revisionID={id} />}
      onClick={choose}
      {...state}
    >
      <RevisionAuthor color={colorByIndex(author)} name={revisionAuthors.authors.get(author) ?? t('unknown_author')} />
    </RevisionListItem>
  );
});
