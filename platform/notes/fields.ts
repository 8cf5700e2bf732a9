/// <reference lib="es2024.string" />
import { needFolder } from '../folders/rights';
import { fieldsOf, flagIn, textIn } from '../http/fields';
import { Refusal } from '../http/refusals';
import type { Store } from '../store/store';
import { templates } from '../templates/templates';
import type { NewNote } from './creation';

const LONGEST_TITLE = 128;
const LONGEST_SLUG = 128;

/** Half a surrogate pair can't be stored: the text would read back as another one, and every repeated save as a new version. */
export const storable = (content: string): string => content.toWellFormed();

function titleAndSlug(body: unknown) {
  const title = textIn(body, 'title');
  const slug = textIn(body, 'slug');
  if (title !== undefined && !title.trim()) throw new Refusal(400, 'missing_note_title');
  if (title !== undefined && title.length > LONGEST_TITLE) throw new Refusal(400, 'note_title_too_long');
  if (slug === '') throw new Refusal(400, 'missing_note_slug');
  if (slug !== undefined && slug.length > LONGEST_SLUG) throw new Refusal(400, 'note_slug_too_long');
  return { title, slug };
}

function folderIn(store: Store, userId: number, body: unknown) {
  const folderId = textIn(body, 'folder_id');
  if (folderId) needFolder(store, userId, folderId);
  return folderId;
}

export function newNoteFields(store: Store, userId: number, body: unknown): NewNote {
  const { title, slug } = titleAndSlug(body);
  if (title === undefined) throw new Refusal(400, 'missing_note_title');
  if (slug === undefined) throw new Refusal(400, 'missing_note_slug');
  const uuid = textIn(body, 'uuid');
  if (uuid !== undefined && !/^[\da-f]{8}-[\da-f]{4}-4[\da-f]{3}-[89ab][\da-f]{3}-[\da-f]{12}$/i.test(uuid))
    throw new Refusal(400, 'invalid_uuid');
  const template = textIn(body, 'template');
  if (template !== undefined && !templates.has(template)) throw new Refusal(400, 'invalid_request_body');
  const content = template === undefined ? (textIn(body, 'content') ?? '') : (templates.get(template) as string);
  return { uuid, title, slug, folderId: folderIn(store, userId, body), content: storable(content) };
}

/** What a change names; an absent field stays. A folder of "" is the root. */
export function noteChanges(store: Store, userId: number, body: unknown) {
  const changes = { ...titleAndSlug(body), isPublic: flagIn(body, 'public'), folderId: folderIn(store, userId, body) };
  if (!Object.keys(fieldsOf(body)).length) throw new Refusal(400, 'missing_update_fields');
  return changes;
}
