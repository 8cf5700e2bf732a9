import { observer } from 'mobx-react-lite';
import { useEffect } from 'react';
import { useTranslation } from 'react-i18next';
import { IS_MOBILE } from '../../core/device';
import { DocumentTitle } from '../../core/router/document-title';
import { useRouteParams } from '../../core/router/router';
import { useStores } from '../../core/use-stores';
import { classNames, isPageCovered, useIsLayerOpen } from '../../kit';
import { KivoRightPanelSlot } from '../panels/kivo-right-panels';
import { KivoImageArea } from './kivo-image-area';
import { KivoLayoutSwitch } from './kivo-layout-switch';
import styles from './kivo-screen.module.css';

/** One kivo, full size: the picture that was captured, and what was read from it. */
export const KivoScreen = observer(() => {
  const { kivos, uiStore } = useStores();
  const { t } = useTranslation();
  const { kivoId = '' } = useRouteParams();
  const { kivoView, screen } = uiStore;
  useEffect(() => {
    uiStore.onViewKivoDidMount();
    return uiStore.onViewKivoWillUnmount;
  }, [uiStore]);
  useEffect(() => {
    void uiStore.onCurrentKivoIdChanged(kivoId);
    void uiStore.onUpdateMainScreenForKivo(kivoId);
  }, [uiStore, kivoId]);
  const isLayerOpen = useIsLayerOpen();
  useEffect(() => {
    if (isLayerOpen) return;
    const steps: Record<string, () => void> = { ArrowRight: kivoView.nextKivoView, ArrowLeft: kivoView.prevKivoView };
    const onKeyDown = (event: KeyboardEvent) => {
      const isTyping = (event.target as Element).closest?.('input, textarea, select');
      if (isPageCovered() || isTyping || !steps[event.key]) return;
      event.preventDefault();
      steps[event.key]();
    };
    document.addEventListener('keydown', onKeyDown);
    return () => document.removeEventListener('keydown', onKeyDown);
  }, [kivoView, isLayerOpen]);

  const isCovered = kivoView.rightSidebarIsVisible && !screen.sidebarTabsClosed;
  return (
    <section id="kivo-view-container" className={classNames(styles.screen, isCovered && styles.hiddenOnTablets)}>
      <DocumentTitle title={`Viewing ${kivos.currentKivo?.title ?? screen.title ?? ''} - Kivo Web`} />
      {!screen.isSmallScreen && <KivoLayoutSwitch />}
      <div className={styles.column}>
        {/* biome-ignore lint/a11y/noStaticElementInteractions lint/a11y/useKeyWithClickEvents: the toolbar below has the same choice. */}
        <div className={styles.images} onClick={IS_MOBILE ? uiStore.onToggleKivoViewClicked : undefined}>
          <KivoImageArea />
        </div>
        {IS_MOBILE && kivos.currentKivoHasAllImages && <p className={styles.hint}>{t('tap_to_change_view')}</p>}
        {screen.isSmallScreen && <KivoRightPanelSlot />}
      </div>
    </section>
  );
});
