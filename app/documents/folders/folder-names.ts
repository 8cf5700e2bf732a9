import { MAX_FOLDER_NAME_LENGTH } from '../../core/constants';

/** A name as the server keeps it. Spaces become "_", so a typed "_" has to be something else. */
export const storedFolderName = (typed: string) => typed.trim().replaceAll('_', '!').replaceAll(' ', '_');

/** Letters of every script with what belongs to them, and digits. The server has the last word. */
export const isUsualFolderName = (typed: string) => /^[\p{L}\p{M}\p{Join_Control}\p{Nd} _!]*$/u.test(typed);

export const isTooLongFolderName = (stored: string) => stored.length > MAX_FOLDER_NAME_LENGTH;

export const tellTooLongFolderName = () => globalThis.alert(`Folder name must not exceed ${MAX_FOLDER_NAME_LENGTH} characters.`);

/** False after telling the user what is wrong. */
export function validateFolderName(stored: string): boolean {
  if (stored && !isTooLongFolderName(stored)) return true;
  if (stored) tellTooLongFolderName();
  else globalThis.alert('Please, enter folder name.');
  return false;
}
