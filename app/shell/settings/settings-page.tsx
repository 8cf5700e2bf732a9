import { LogOut } from 'lucide-react';
import { observer } from 'mobx-react-lite';
import { useTranslation } from 'react-i18next';
import { useStores } from '../../core/use-stores';
import { Button, Switch } from '../../kit';
import styles from './settings.module.css';

/** The account and the look. In a dialog on wide screens, in a tab of its own on small ones. */
export const SettingsPage = observer(() => {
  const { auth, settings, user } = useStores();
  const { t } = useTranslation();
  return (
    <div className={styles.page}>
      <div className={styles.account}>
        <span className={styles.avatar} aria-hidden="true">
          {user.userName[0]?.toUpperCase()}
        </span>
        <b>{user.userName}</b>
        <span className={styles.email}>{user.userEmail}</span>
      </div>
      <label className={styles.option} htmlFor="dark-mode">
        {t('dark_mode')}
        <Switch id="dark-mode" checked={settings.darkMode} onChange={settings.switchDarkMode} />
      </label>
      <div className={styles.option}>
        <Button icon={<LogOut size={16} />} onClick={auth.signOut}>
          {t('sign_out')}
        </Button>
      </div>
    </div>
  );
});
