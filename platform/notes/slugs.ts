import type { Store } from '../store/store';

const WHOLE_UUID = /^[\da-f]{8}-[\da-f]{4}-[\da-f]{4}-[\da-f]{4}-[\da-f]{12}$/i;

/** Whose notes are looked through: all that a reader sees, or the public ones of a user. */
type Scope = { readerId: number } | { publicOf: string };

/**
 * Finds a note by its slug. The slug ends in an id that need not be the note's uuid, and the application asks with that id alone;
 * so a whole uuid also finds the slug that ends in it.
 */
export function noteBySlug(store: Store, slug: string, scope: Scope): string | undefined {
  const matches = WHOLE_UUID.test(slug) ? "(slug = :slug OR substr(slug, -37) = '-' || :slug)" : 'slug = :slug';
  const visible =
    'readerId' in scope
      ? '(owner_id = :readerId OR EXISTS (SELECT 1 FROM note_editors WHERE note_uuid = uuid AND user_id = :readerId))'
      : 'public AND owner_id = (SELECT id FROM users WHERE username = :publicOf)';
  const found = store.get<{ uuid: string }>(`SELECT uuid FROM notes WHERE ${matches} AND ${visible} ORDER BY modified_at DESC LIMIT 1`, {
    slug,
    ...scope,
  });
  return found?.uuid;
}
