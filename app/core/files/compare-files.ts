import type { QuenloFile } from './quenlo-file';

type Sortable = Pick<QuenloFile, 'isFolder' | 'displayOrder' | 'modified_at'>;

/** The order of every list: folders first, then by rank, then the latest change first. */
export function compareFiles(a: Sortable, b: Sortable): number {
  if (a.isFolder !== b.isFolder) return a.isFolder ? -1 : 1;
  return (a.displayOrder ?? 0) - (b.displayOrder ?? 0) || b.modified_at.getTime() - a.modified_at.getTime() || 0;
}

/** A sorted copy. Reads each item once: a list of thousands is sorted again with every save. */
export const sortFiles = <File extends Sortable>(files: readonly File[]): File[] =>
  files
    .map((file) => ({ file, isFolder: file.isFolder, displayOrder: file.displayOrder, modified_at: file.modified_at }))
    .sort(compareFiles)
    .map(({ file }) => file);
