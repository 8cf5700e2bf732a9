import { textIn } from '../http/fields';
import { Refusal } from '../http/refusals';

const LONGEST_NAME = 255;

// Letters of every script with the marks and joiners that belong to them, or "folder" could not be written in Hindi.
const ALLOWED = /^[\p{L}\p{M}\p{Join_Control}\p{Nd}_!]+$/u;

/** The name in a field of `body`, if there is one. */
export function folderNameIn(body: unknown, field: string): string | undefined {
  const name = textIn(body, field);
  if (name === undefined) return undefined;
  if (name.length > LONGEST_NAME) throw new Refusal(400, 'folder_name_too_long');
  if (!ALLOWED.test(name)) throw new Refusal(400, 'invalid_folder_name');
  return name;
}
