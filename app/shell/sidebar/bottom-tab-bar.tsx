import { observer } from 'mobx-react-lite';
import { IS_MOBILE } from '../../core/device';
import { useStores } from '../../core/use-stores';
import { classNames, setNoticesFloor } from '../../kit';
import styles from './sidebar.module.css';
import { SidebarTabBar } from './sidebar-tab-bar';

/** The tabs of small screens. They give way to an open document. */
export const BottomTabBar = observer(() => {
  const { mobileNativeApi, uiStore } = useStores();
  const { withSidebar, isSmallScreen, sidebarTabsClosed, isHomeScreen } = uiStore.screen;
  if (!withSidebar || !isSmallScreen || (sidebarTabsClosed && !isHomeScreen)) return null;
  const isBelow = IS_MOBILE || mobileNativeApi.isInitialized;
  return (
    <nav
      ref={(nav) => setNoticesFloor(nav && isBelow ? nav.offsetHeight : 0)}
      className={classNames(styles.bottomTabs, isBelow ? styles.below : styles.above)}
      aria-label="Main"
    >
      <SidebarTabBar />
    </nav>
  );
});
