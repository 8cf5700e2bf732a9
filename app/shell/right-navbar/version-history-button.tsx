import { History } from 'lucide-react';
import { observer } from 'mobx-react-lite';
import { useTranslation } from 'react-i18next';
import { useStores } from '../../core/use-stores';
import { IconButton } from '../../kit';
import { EditedByLine } from './edited-by-line';

export const VersionHistoryButton = observer(() => {
  const { revisionUI } = useStores().uiStore;
  return (
    <IconButton
      icon={<History size={24} />}
      label="Version History"
      size="large"
      tooltip={<VersionHistoryTooltip />}
      tooltipPlacement="left"
      disabled={!revisionUI.showHistoryButton}
      onClick={() => revisionUI.goToHistory()}
    />
  );
});

const VersionHistoryTooltip = observer(() => {
  const { uiStore, revisionList } = useStores();
  const { t } = useTranslation();
  const latest = revisionList.revisions.find(({ noteUUID }) => noteUUID === uiStore.currentFile?.id);
  return (
    <>
      {t('view_version_history')}
      {latest && <EditedByLine date={new Date(latest.date)} author={latest.author} />}
    </>
  );
});
