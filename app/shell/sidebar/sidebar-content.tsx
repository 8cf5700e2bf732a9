import { observer } from 'mobx-react-lite';
import type { ComponentType } from 'react';
import { useStores } from '../../core/use-stores';
import { OfflineIndicator } from '../navbar/offline-indicator';
import { SidebarTab } from '../screen/sidebar-tab-list';
import { PhoneSettings } from '../settings/phone-settings';
import { ArticlesTab } from './articles-tab';
import { FileInputs } from './file-inputs';
import { FilesTab } from './files-tab';
import { KivosTab } from './kivos-tab';
import { NotesTab } from './notes-tab';
import { PdfsTab } from './pdfs-tab';

const views: Partial<Record<SidebarTab, ComponentType>> = {
  [SidebarTab.FILES]: FilesTab,
  [SidebarTab.NOTES]: NotesTab,
  [SidebarTab.PDFS]: PdfsTab,
  [SidebarTab.KIVOS]: KivosTab,
  [SidebarTab.ARTICLES]: ArticlesTab,
  [SidebarTab.SETTINGS]: PhoneSettings,
};

export const SidebarContent = observer(() => {
  const { uiStore, errors } = useStores();
  const { activeTab, isSmallScreen, sidebarTabsClosed, tabSettingsIsActive } = uiStore.screen;
  const View = activeTab !== undefined && views[activeTab];
  return (
    <>
      {View && <View />}
      <FileInputs />
      {isSmallScreen && !sidebarTabsClosed && !tabSettingsIsActive && <OfflineIndicator isOffline={errors.isOffline} />}
    </>
  );
});
