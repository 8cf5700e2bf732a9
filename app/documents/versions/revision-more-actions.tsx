import { Copy, EllipsisVertical, Pencil } from 'lucide-react';
import { useTranslation } from 'react-i18next';
import { useStores } from '../../core/root/context';
import { DropdownMenu, IconButton } from '../../kit';

interface RevisionMoreActionsProps {
  noteUUID: string;
  revisionID: number;
}

function MoreActions({ noteUUID, revisionID, isSmall }: RevisionMoreActionsProps & { isSmall: boolean }) {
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
    <DropdownMenu items={items} title={t('more_actions')} hoverContent={t('more_actions')} isSmallScreen={isSmall}>
      <IconButton icon={<EllipsisVertical size={isSmall ? 24 : 20} />} label={t('more_actions')} tooltip={null} />
    </DropdownMenu>
  );
}

export const RevisionMoreActions = (props: RevisionMoreActionsProps) => <MoreActions {...props} isSmall={false} />;
export const RevisionMoreActionsMobile = (props: RevisionMoreActionsProps) => <MoreActions {...props} isSmall />;
