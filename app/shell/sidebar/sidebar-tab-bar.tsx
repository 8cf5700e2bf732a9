import { Folder, House, LifeBuoy, PictureInPicture2, Settings } from 'lucide-react';
import { observer } from 'mobx-react-lite';
import type { ComponentType } from 'react';
import { useTranslation } from 'react-i18next';
import { useStores } from '../../core/use-stores';
import { ArticleIcon, classNames, IconButton, KivoIcon, NoteIcon, PdfIcon } from '../../kit';
import { SidebarTab, sidebarTabList } from '../screen/sidebar-tab-list';
import styles from './sidebar.module.css';

const icons: Partial<Record<SidebarTab, ComponentType<{ size?: number }>>> = {
  [SidebarTab.HOME]: House,
  [SidebarTab.FILES]: Folder,
  [SidebarTab.NOTES]: NoteIcon,
  [SidebarTab.PDFS]: PdfIcon,
  [SidebarTab.KIVOS]: KivoIcon,
  [SidebarTab.ARTICLES]: ArticleIcon,
  [SidebarTab.SETTINGS]: Settings,
};

/** The tabs, in the column of wide screens and at the lower edge of small ones. */
export const SidebarTabBar = observer(() => {
  const { uiStore, settings, nativeApi, support } = useStores();
  const { t } = useTranslation();
  const { screen } = uiStore;
  return (
    <>
      {sidebarTabList
        .filter(({ tab }) => screen.tabsAvailability[tab])
        .map(({ tab, toolTipTitle }) => {
          const Icon = icons[tab];
          const isInUse = screen.activeTab === tab;
          return (
            <button
              key={tab}
              type="button"
              className={classNames(styles.tab, isInUse && 'index-mark')}
              aria-current={isInUse ? 'page' : undefined}
              onClick={() => uiStore.onSidebarToggleClicked(tab)}
            >
              {Icon && <Icon size={24} />}
              {toolTipTitle()}
            </button>
          );
        })}
      {!screen.isSmallScreen && (
        <>
          <span className={styles.gap} />
          {nativeApi.isInitialized && (
            <IconButton
              icon={<PictureInPicture2 size={24} />}
              label={t('widget_mode')}
              tooltipPlacement="right"
              size="large"
              className={styles.tool}
              onClick={() => settings.setWidgetMode()}
            />
          )}
          <button type="button" className={styles.tab} onClick={() => support.setSupportOpen(true)}>
            <LifeBuoy size={24} />
            {t('support')}
          </button>
          <button type="button" className={styles.tab} onClick={() => settings.setActiveSettingsTab('general')}>
            <Settings size={24} />
            {t('settings')}
          </button>
        </>
      )}
    </>
  );
});
