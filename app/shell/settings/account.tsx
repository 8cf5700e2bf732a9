import { User } from 'lucide-react';
import { observer } from 'mobx-react-lite';
import { getAccountUrl } from '../../core/config';
import { useStores } from '../../core/use-stores';
import type { RootStore } from '../../root/root-store';
import styles from './settings.module.css';

/** Whose settings these are. */
export const AccountSummary = observer(() => {
  const { user } = useStores();
  return (
    <div className={styles.account}>
      <span className={styles.avatar} aria-hidden="true">
        {user.userName[0]?.toUpperCase() ?? <User size={24} />}
      </span>
      <b>{user.userName}</b>
      <span className={styles.email} title={user.userEmail}>
        {user.userEmail}
      </span>
    </div>
  );
});

/** Name, password and connections are the account site's matter. */
export async function openAccountPage({ mobileNativeApi }: RootStore): Promise<void> {
  const address = `${await getAccountUrl()}/account`;
  if (mobileNativeApi.isInitialized) return mobileNativeApi.openAccountPage(address);
  const tab = window.open(address, '_blank');
  if (tab) tab.focus();
  else console.error('Failed to open new tab. It may have been blocked by a popup blocker.');
}
