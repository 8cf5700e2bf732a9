import { observer } from 'mobx-react-lite';
import { useTranslation } from 'react-i18next';
import { useStores } from '../../core/use-stores';
import { Dialog, useDevice } from '../../kit';
import { SettingsPage } from './settings-page';

export const SettingsDialog = observer(() => {
  const { settings } = useStores();
  const { t } = useTranslation();
  const { isSmallScreen } = useDevice();
  return (
    <Dialog open={!isSmallScreen && !!settings.activeSettingsTab} title={t('settings')} onClose={settings.resetActiveSettingsTab}>
      <SettingsPage />
    </Dialog>
  );
});
