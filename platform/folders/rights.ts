import { Refusal } from '../http/refusals';
import type { Store } from '../store/store';
import { type FolderRecord, folderFor } from './records';

/** For whoever works on a folder or puts something into it: he reads that it is gone, and stays where he is. */
export function needFolder(store: Store, userId: number, id: string): FolderRecord {
  const folder = folderFor(store, userId, id);
  if (!folder) throw new Refusal(400, 'unknown_folder');
  return folder;
}
