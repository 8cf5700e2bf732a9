import type { FolderRecord } from '../files/records';
import { Endpoints, path } from './endpoints';

/** A `parentId` of "" is the root; without one the parent stays as it is. */
export class FoldersApi extends Endpoints {
  createFolder(name: string, parentId?: string) {
    return this.client.post<FolderRecord>('/v1/folders', { parent_id: parentId, folder_name: name });
  }
  getFolders() {
    return this.client.get<FolderRecord[]>('/v1/folders');
  }
  getSubfolders(id: string) {
    return this.client.get<FolderRecord>(path`/v1/folders/${id}`);
  }
  updateFolder(id: string, name?: string, parentId?: string) {
    return this.patchInTurn<FolderRecord>(path`/v1/folders/${id}`, { name, parent_id: parentId });
  }
  deleteFolder(id: string) {
    return this.client.delete<{ message?: string }>(path`/v1/folders/${id}`);
  }
}
