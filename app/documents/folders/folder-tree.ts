import type { QuenloFile } from '../../core/files/quenlo-file';
import type { FolderRecord } from '../../core/files/records';
import type { RootStore } from '../../root/root-store';
import { type ChannelMessage, parseMessage } from '../realtime/channel-message';

const parentPath = (path: string) => path.split('/').slice(0, -1).join('/');
const parentByPath = ({ files }: RootStore, path: string) => files.findFolderByPath(parentPath(path)) ?? files.rootFolder;

export function createFolderLocally(root: RootStore, record: FolderRecord): void {
  parentByPath(root, record.path).addSubfolderData(record);
}

/** Writes only what differs: the reply and the message of one change may come in either order. */
export function updateFolderDataLocally(root: RootStore, folder: QuenloFile, { name, path, modified_at }: FolderRecord): void {
  const data = folder.folderData;
  if (!data) return;
  if (data.name !== name) data.name = name;
  if (data.path !== path) {
    const hasMoved = parentPath(data.path) !== parentPath(path);
    data.path = path;
    if (hasMoved) {
      folder.metadata.parentFolder?.removeSubfolderById(folder.id);
      parentByPath(root, path).addSubfolder(folder);
    }
  }
  if (data.modified_at !== modified_at) data.modified_at = modified_at;
}

/** Whoever looks into the folder finds himself in the one above. */
export function deleteFolderLocally({ files }: RootStore, folder: QuenloFile): void {
  const parent = folder.metadata.parentFolder ?? files.rootFolder;
  if (files.currentFolder.id === folder.id || files.currentFolder.findParentFolderById(folder.id)) files.setCurrentFolder(parent);
  parent.removeSubfolderById(folder.id);
}

export function handleFoldersMessage({ errors, files }: RootStore, received: ChannelMessage): void {
  errors.clearError();
  const message = parseMessage<FolderRecord>(received);
  if (!message) return;
  const folder = files.findFolderById(message.id);
  if (!folder) {
    if (!message.deleted) files.createFolderLocally(message);
  } else if (message.deleted) files.deleteFolderLocally(folder);
  else files.updateFolderDataLocally(folder, message);
}
