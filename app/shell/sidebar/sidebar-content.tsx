import { observer } from 'mobx-react-lite';
import type { ComponentType } from 'react';
import { useStores } from '../../core/use-stores';
import { OfflineIndicator } from '../navbar/offline-indicator';
import { SidebarTab } from '../screen/sidebar-tab-list';
import { SettingsPage } from '../settings/settings-page';
import { FilesTab } from './files-tab';
import { NotesTab } from './notes-tab';

const views: Partial<Record<SidebarTab, ComponentType>> = {
  [SidebarTab.FILES]: FilesTab,
  [SidebarTab.NOTES]: NotesTab,
  [SidebarTab.SETTINGS]: SettingsPage,
};

export const SidebarContent = observer(() => {
  const { uiStore, errors } = useStores();
  const { activeTab, isSmallScreen, sidebarTabsClosed, tabSettingsIsActive } = uiStore.screen;
  const View = activeTab !== undefined && views[activeTab];
  return (
    <>
      {View && <View />}
      {/* The buttons that take files in click them: they exist wherever those do. */}
      <input
        ref={(input) => {
          uiStore.noteUploadInput = input;
        }}
        type="file"
        name="note"
        accept=".md,.tex,.txt"
        multiple
        hidden
        onChange={(event) => uiStore.onNoteUploadInputChanged(event.currentTarget)}
      />
      <input
        ref={(input) => {
          uiStore.imageUploadInput = input;
        }}
        type="file"
        name="image"
        hidden
        onChange={uiStore.onImageUploadInputChanged}
      />
      {isSmallScreen && !sidebarTabsClosed && !tabSettingsIsActive && <OfflineIndicator isOffline={errors.isOffline} />}
    </>
  );
});
