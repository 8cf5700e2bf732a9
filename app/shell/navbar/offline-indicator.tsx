import { Tooltip } from '../../kit';
import styles from './navbar.module.css';

export const OfflineIndicator = ({ isOffline }: { isOffline: boolean }) =>
  isOffline ? (
    <Tooltip title="Please connect to the Internet, editing is disabled.">
      <span className={styles.offline}>Offline</span>
    </Tooltip>
  ) : null;
