import { History } from 'lucide-react';
import { observer } from 'mobx-react-lite';
import { useTranslation } from 'react-i18next';
import { VERSION_PANEL_MAX_WIDTH } from '../../core/constants';
import { useStores } from '../../core/use-stores';
import { RevisionPicker } from '../../documents/versions/revision-picker';
import { Checkbox, SidePanel } from '../../kit';
import styles from './version-history-panel.module.css';

/** The versions of the note, beside what they changed. Only computers have the room for it. */
export const VersionHistoryPanel = observer(() => {
  const { uiStore } = useStores();
  const { t } = useTranslation();
  const { revisionUI, screen } = uiStore;
  if (!screen.isPC || screen.isSmallScreen) return null;
  return (
    <SidePanel icon={<History />} title={t('version_history')} width={VERSION_PANEL_MAX_WIDTH}>
      <div className={styles.list}>
        <RevisionPicker selectedStyle="highlight" hasMoreActions />
      </div>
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
    </SidePanel>
  );
});
