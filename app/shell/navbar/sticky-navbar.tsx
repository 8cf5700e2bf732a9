import { observer } from 'mobx-react-lite';
import { useStores } from '../../core/use-stores';
import { classNames } from '../../kit';
import { Navbar } from './navbar';
import styles from './navbar.module.css';

/** Found by its class names when the on-screen keyboard needs the room: see `screen/virtual-keyboard.ts`. */
export const StickyNavbar = observer(() => {
  const { errors, mobileNativeApi, uiStore } = useStores();
  const { isSmallScreen, isHomeScreen } = uiStore.screen;
  const moves = isSmallScreen && !mobileNativeApi.isInitialized && !isHomeScreen;
  return (
    <div className={classNames('stick-to-top', styles.sticky, errors.isServerError && styles.aboveAll)}>
      <div className={classNames(moves && 'stick-to-top-absolute')}>
        <Navbar />
      </div>
    </div>
  );
});
