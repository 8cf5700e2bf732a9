import { observer } from 'mobx-react-lite';
import type { ComponentType } from 'react';
import { DndProvider } from 'react-dnd';
import { HTML5Backend } from 'react-dnd-html5-backend';
import { useStores } from '../../core/use-stores';
import { OfflineIndicator } from '../navbar/offline-indicator';
import { SidebarTab } from '../screen/sidebar-tab-list';
import { PhoneSettings } from '../settings/phone-settings';
import { ArticlesTab } from './articles-tab';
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

/** The open tab, inside the element that it is given. */
export const SidebarContent = observer(({ within }: { within: HTMLElement }) => {
  const { uiStore, errors } = useStores();
  const { activeTab, isSmallScreen, sidebarTabsClosed, tabSettingsIsActive } = uiStore.screen;
  const View = activeTab !== undefined && views[activeTab];
  return (
    // The library cancels every drag that it doesn't know: outside the lists it must see none, or no word moves in the editor.
    <DndProvider backend={HTML5Backend} options={{ rootElement: within }}>
      {View && <View />}
      {isSmallScreen && !sidebarTabsClosed && !tabSettingsIsActive && <OfflineIndicator isOffline={errors.isOffline} />}
    </DndProvider>
  );
});
