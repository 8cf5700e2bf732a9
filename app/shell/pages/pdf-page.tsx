import { observer } from 'mobx-react-lite';
import { useStores } from '../../core/use-stores';
import { PdfScreen } from '../../pdfs/viewer/pdf-screen';
import { PdfRightNavbarButtons, RightNavbar } from '../right-navbar';
import styles from './pdf-page.module.css';

/** A PDF with the column of its tools, for which small windows have no room. */
export const PdfPage = observer(() => {
  const { isPC, isSmallScreen } = useStores().uiStore.screen;
  return (
    <div className={styles.page}>
      <PdfScreen />
      {isPC && !isSmallScreen && (
        <RightNavbar>
          <PdfRightNavbarButtons />
        </RightNavbar>
      )}
    </div>
  );
});
