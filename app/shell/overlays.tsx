import { ModalsContainer } from './dialogs/modals-container';
import { ConversionNotifications } from './notices/export-notices';
import { OfferedTextsNotices } from './notices/offered-texts-notices';
import { UploadNotification } from './notices/upload-notification';
import { SettingsDialog } from './settings/settings-dialog';
import { SupportDialog } from './support/support-dialog';

/** What lies over the screens, and shows itself when it has something to say. */
export const Overlays = () => (
  <>
    <ModalsContainer />
    <SettingsDialog />
    <SupportDialog />
    <OfferedTextsNotices />
    <ConversionNotifications />
    <UploadNotification />
  </>
);
