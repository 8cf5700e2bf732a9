import { Download, Equal } from 'lucide-react';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { useStores } from '../../core/use-stores';
import { classNames, SidePanel } from '../../kit';
import { KivoCopyPanel } from './kivo-copy-panel';
import { KivoExportFileList } from './kivo-export-file-list';
import styles from './panels.module.css';
import { SolutionPanel } from './solution-panel';

const RIGHT_NAVBAR_WIDTH = 48;

/** The open panel of the kivo screen: beside the kivo, or below it on phones. */
export const KivoRightPanelSlot = observer(() => {
  const { kivos, uiStore } = useStores();
  const { t } = useTranslation();
  const { kivoView } = uiStore;
  if (!kivoView.rightSidebarIsVisible || !kivos.currentKivo) return null;
  if (kivoView.kivoSolutionVisible)
    return (
      <KivoPanel icon={<Equal size={24} />} title={t('solve')}>
        <SolutionPanel kivo={kivos.currentKivo} />
      </KivoPanel>
    );
  return (
    <KivoPanel icon={<Download size={24} />} title={t('export')}>
      <div className={styles.lists}>
        <KivoCopyPanel />
        <KivoExportFileList />
      </div>
    </KivoPanel>
  );
});

const KivoPanel = observer(({ icon, title, children }: { icon: ReactNode; title: string; children: ReactNode }) => {
  const { screen, onCloseRightSidebarClicked } = useStores().uiStore;
  const { isSmallScreen, rightSidebarWidth: width, sidebarTabsClosed } = screen;
  const resize = {
    width,
    indent: RIGHT_NAVBAR_WIDTH,
    isResizing: screen.rightSidebarResizing,
    widthIsMax: screen.rightSidebarWidthIsMax,
    widthIsMin: screen.rightSidebarWidthIsMin,
    onSetResizing: screen.setRightSidebarResizing,
    onDragged: screen.onRightSidebarResizerDragged,
  };
  return (
    <SidePanel
      icon={icon}
      title={title}
      width={isSmallScreen ? undefined : width}
      resize={isSmallScreen ? undefined : resize}
      className={classNames(isSmallScreen && styles.below, !sidebarTabsClosed && styles.wholeOnTablets)}
      onClose={onCloseRightSidebarClicked}
    >
      {children}
    </SidePanel>
  );
});
