import type { Store } from '../store/store';

export interface FolderRecord {
  id: string;
  name: string;
  /** The ids from the root down to the folder's own: names would break all paths below with each rename. */
  path: string;
  modified_at: string;
  children: FolderRecord[];
}

interface FolderRow {
  id: string;
  parent_id: string | null;
  name: string;
  modified_at: string;
}

/** All folders of a user, as the top level with its children. */
export function folderTree(store: Store, userId: number): FolderRecord[] {
  const inside = new Map<string | null, FolderRow[]>();
  for (const row of store.all<FolderRow>('SELECT id, parent_id, name, modified_at FROM folders WHERE user_id = :userId', { userId }))
    inside.set(row.parent_id, [...(inside.get(row.parent_id) ?? []), row]);
  const build = (parent: string | null, path: string): FolderRecord[] =>
    (inside.get(parent) ?? []).map(({ id, name, modified_at }) => {
      const own = path ? `${path}/${id}` : id;
      return { id, name, path: own, modified_at, children: build(id, own) };
    });
  return build(null, '');
}
