import { isEqual } from 'lodash-es';
import type { FolderData, QuenloFile } from '../../core/files/quenlo-file';

/** The folders in a folder are items of their own. */
function fieldsOf({ data }: QuenloFile) {
  const { children, ...fields } = data as FolderData;
  return fields;
}

/**
 * Tells which items have changed since this was called, or are new. They know better than the answer to a request of that moment: a
 * message has overtaken it, or the user was at work.
 */
export function changesSince(items: readonly QuenloFile[]): (item: QuenloFile) => boolean {
  const before = new Map(items.map((item) => [item, fieldsOf(item)]));
  return (item) => !isEqual(before.get(item), fieldsOf(item));
}
