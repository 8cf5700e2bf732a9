import { observer } from 'mobx-react-lite';
import { useStores } from '../../core/use-stores';
import { KivoRightPanelSlot } from '../../kivos/panels/kivo-right-panels';
import { KivoScreen } from '../../kivos/view/kivo-screen';
import { KivoRightNavbarButtons, KivoViewToolbar } from '../../kivos/view/kivo-tools';
import { MobileBottomPortal } from '../mobile-bottom';
import { RightNavbar } from '../right-navbar';
import styles from './pdf-page.module.css';

/** A kivo with its panel and the column of its tools; phones have both below it. */
export const KivoPage = observer(() => {
  const { isSmallScreen, sidebarTabsClosed } = useStores().uiStore.screen;
  return (
    <div className={styles.page}>
      <KivoScreen />
      {!isSmallScreen && (
        <>
          <KivoRightPanelSlot />
          <RightNavbar>
            <KivoRightNavbarButtons />
          </RightNavbar>
        </>
      )}
      {isSmallScreen && sidebarTabsClosed && (
        <MobileBottomPortal>
          <KivoViewToolbar />
        </MobileBottomPortal>
      )}
    </div>
  );
});
