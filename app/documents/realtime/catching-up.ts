import { isEqual } from 'lodash-es';
import { isWorthRepeating } from '../../core/errors/failure';
import type { FolderData, QuenloFile } from '../../core/files/quenlo-file';
import { withRetries } from '../../core/http/retry';
import { waitAfter } from './patience';

const MOST_TRIES = 5;

/**
 * For what may be asked twice, and is lost otherwise: how a list stands after a time in which nobody listened, or a name that the user
 * has typed. The server may still be starting.
 */
export const askPatiently = <T>(ask: () => Promise<T>): Promise<T> =>
  withRetries(ask, { times: MOST_TRIES, wait: waitAfter, when: isWorthRepeating });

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
