import { type QuenloFile, sortFiles } from '../../core/files/quenlo-file';

export type FilesListType = 'all' | 'owned' | 'shared';

export interface Shown {
  folder: QuenloFile;
  /** Notes, PDFs and kivos, wherever they lie. */
  items: readonly QuenloFile[];
  type: FilesListType;
  userName: string;
}

/** Only notes can be somebody else's. */
const isCurrentListTypeFile =
  ({ type, userName }: Shown) =>
  (file: QuenloFile) =>
    type === 'all' || (file.owner === userName) === (type === 'owned');

/** What lies in the folder itself. Notes that others share have no place of their own here: they lie at the top. */
export function filesOfFolder(shown: Shown): QuenloFile[] {
  const { folder, items } = shown;
  const isCurrentLevelFile = (file: QuenloFile) => file.folderId === folder.id || (!folder.id && file.isSharedWithMeFile);
  return sortFiles([...(folder.folderData?.children ?? []), ...items.filter(isCurrentLevelFile)].filter(isCurrentListTypeFile(shown)));
}

/** All folders below, each followed by its own. */
export const getSubFoldersList = (folder: QuenloFile): QuenloFile[] =>
  folder.subfolders.flatMap((child) => [child, ...getSubFoldersList(child)]);

/** Everything in the folder and below whose shown name contains the query, which is in small letters. */
export function filesFoundBelow(shown: Shown, query: string): QuenloFile[] {
  const { folder, items } = shown;
  const folders = getSubFoldersList(folder);
  const ids = new Set([folder.id, ...folders.map(({ id }) => id)]);
  const below = folder.id ? items.filter((file) => ids.has(file.folderId)) : items;
  const isSearchedFile = (file: QuenloFile) => file.titleWithExtension.toLowerCase().includes(query);
  return sortFiles([...folders, ...below].filter(isSearchedFile).filter(isCurrentListTypeFile(shown)));
}
