import { useAddress } from '../../core/router/router';
import { BusyIndicator } from './busy-indicator';
import { DeleteFilesDialog, MoveFilesDialog, UnsavedChangesDialog } from './file-dialogs';
import { CreateFolderDialog, CreateNoteDialog, RenameFolderDialog, RenameNoteDialog } from './name-dialogs';
import { NewVersionDialog } from './new-version-dialog';
import { RenameVersionDialog, RestoreVersionDialog } from './version-dialogs';

/** Every dialog shows itself while its flag is set. Later ones lie above earlier ones. */
export function ModalsContainer() {
  const showsVersions = /^\/[^/]+\/notes\/[^/]+\/versions\/?$/.test(useAddress().pathname);
  return (
    <>
      <BusyIndicator />
      <MoveFilesDialog />
      <CreateFolderDialog />
      <RenameFolderDialog />
      <CreateNoteDialog />
      <RenameNoteDialog />
      <DeleteFilesDialog />
      <UnsavedChangesDialog />
      <NewVersionDialog />
      {showsVersions && <RenameVersionDialog />}
      {showsVersions && <RestoreVersionDialog />}
    </>
  );
}
