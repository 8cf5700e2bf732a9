import { Refusal } from '../http/refusals';
import type { Store } from '../store/store';

export function needFolder(store: Store, id: string, userId: number): void {
  if (!store.get('SELECT 1 FROM folders WHERE id = :id AND user_id = :userId', { id, userId })) throw new Refusal(400, 'unknown_folder');
}
