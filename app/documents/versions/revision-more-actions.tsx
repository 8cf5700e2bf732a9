import { Copy, Ellipsis, Pencil } from 'lucide-react';
import { useTranslation } from 'react-i18next';
import { useStores } from '../../core/use-stores';
import { DropdownMenu, IconButton } from '../../kit';

interface RevisionMoreActionsProps {
  noteUUID: string;
  revisionID: number;
}

function MoreActions({ noteUUID, revisionID, iconSize }: RevisionMoreActionsProps & { iconSize: number }) {
  const { uiStore } = useStores();
  const { t } = useTranslation();
  const items = [
    { text: t('name_version'), icon: Pencil, closeOnClick: true, onClick: () => uiStore.onClickRenameRevision(revisionID) },
    {
      text: t('duplicate_note'),
      icon: Copy,
      closeOnClick: true,
      onClick: () => uiStore.onClickDuplicateRevision(new AbortController().signal, noteUUID, revisionID),
    },
  ];
  return (
    <DropdownMenu items={items} title={t('more_actions')} hoverContent={t('more_actions')}>
      <IconButton icon={<Ellipsis size={iconSize} />} label={t('more_actions')} tooltip={null} />
    </DropdownMenu>
  );
}

/** Stands in the row of a revision. */
export const RevisionMoreActions = (props: RevisionMoreActionsProps) => <MoreActions {...props} iconSize={20} />;
/** Stands in the navbar of phones and tablets, for the revision that is shown. */
export const RevisionMoreActionsMobile = (props: RevisionMoreActionsProps) => <MoreActions {...props} iconSize={24} />;
