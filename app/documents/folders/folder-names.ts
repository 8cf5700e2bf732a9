import { MAX_FOLDER_NAME_LENGTH } from '../../core/constants';

/** A name as the server keeps it. Spaces become "_", so a typed "_" has to be something else. */
export const storedFolderName = (typed: string) => typed.trim().replaceAll('_', '!').replaceAll(' ', '_');

export const isTooLongFolderName = (stored: string) => stored.length > MAX_FOLDER_NAME_LENGTH;

export const tellTooLongFolderName = () => globalThis.alert(`Folder name must not exceed ${MAX_FOLDER_NAME_LENGTH} characters.`);

/** False after telling the user what is wrong. */
export function validateFolderName(stored: string): boolean {
  if (stored && !isTooLongFolderName(stored)) return true;
  if (stored) tellTooLongFolderName();
  else globalThis.alert('Please, enter folder name.');
  return false;
}
