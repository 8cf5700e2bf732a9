import { ExternalLink, LogOut, User } from 'lucide-react';
import { observer } from 'mobx-react-lite';
import { useTranslation } from 'react-i18next';
import { useStores } from '../../core/use-stores';
import { classNames, Dialog, useDevice } from '../../kit';
import { AccountSummary, openAccountPage } from './account';
import { settingsPages } from './pages';
import styles from './settings.module.css';
import { SettingsPage } from './settings-page';

/** The settings of wide screens. Phones have them in a tab. */
export const SettingsDialog = observer(() => {
  const root = useStores();
  const { auth, settings } = root;
  const { t } = useTranslation();
  const { isSmallScreen } = useDevice();
  const { activeSettingsTab: active } = settings;
  return (
    <Dialog open={!isSmallScreen && !!active} title={t('settings')} onClose={settings.resetActiveSettingsTab} width={880} flush>
      <div className={styles.dialog}>
        <nav aria-label={t('settings')}>
          <AccountSummary />
          {settingsPages.map(({ tab, title, icon: Icon }) => (
            <button
              key={tab}
              type="button"
              className={classNames(styles.tab, tab === active && `${styles.inUse} index-mark`)}
              aria-current={tab === active ? 'page' : undefined}
              onClick={() => settings.setActiveSettingsTab(tab)}
            >
              <Icon size={20} />
              {title()}
            </button>
          ))}
          <button type="button" className={styles.tab} onClick={() => openAccountPage(root)}>
            <User size={20} />
            {t('account_settings')}
            <ExternalLink size={16} className={styles.outside} aria-hidden="true" />
          </button>
          <button type="button" className={classNames(styles.tab, styles.last)} onClick={() => auth.signOut()}>
            <LogOut size={20} />
            {t('sign_out')}
          </button>
        </nav>
        <div key={active} className={styles.pages}>
          <SettingsPage tab={active} />
        </div>
      </div>
    </Dialog>
  );
});
