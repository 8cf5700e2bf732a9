import { join } from 'node:path';
import Database from 'better-sqlite3';

/** Claims the data folder for this process. The claim ends with the process, however that ends, so nothing stale remains. */
export function lockFolder(folder: string): () => void {
  const lock = new Database(join(folder, 'lock.db'), { timeout: 0 });
  try {
    lock.pragma('locking_mode = EXCLUSIVE');
    lock.exec('BEGIN EXCLUSIVE');
  } catch (error) {
    lock.close();
    if ((error as { code?: string }).code !== 'SQLITE_BUSY') throw error;
    throw new FolderInUse(folder);
  }
  return () => lock.close();
}

export class FolderInUse extends Error {
  constructor(folder: string) {
    super(`Another Kivo platform already works with the data in ${folder}. Stop it first, or set DATA to another folder.`);
  }
}
