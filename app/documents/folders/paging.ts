import type { QuenloFile } from '../../core/files/quenlo-file';

/** A list was read anew from its first page: what the folders had fetched of it is gone. */
export function forgetFolderPages(folder: QuenloFile, query: 'olderKivosQuery' | 'olderPdfsQuery'): void {
  delete folder.metadata[query];
  for (const subfolder of folder.subfolders) forgetFolderPages(subfolder, query);
}
