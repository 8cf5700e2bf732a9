import { type Failure, statusOf } from '../core/errors/failure';
import type { RootStore } from '../root/root-store';

// The item may be any of a list, so a missing one says nothing of the page that is open.

/**
 * Something that the user has asked for was not done. A toast says why, whatever the status, and the page stays as usable as it
 * was: he may want to try it again. An error of this page is only reported.
 */
export function reportFailure({ errors }: RootStore, error: unknown): void {
  if (!(error as Failure).response) errors.errorMessage(error);
  else if (statusOf(error) === 401) errors.checkErrorApi(error);
  else errors.setNotificationData(error);
}

/** The same for callers with words of their own for what was not done. They say them after this. */
export function reportItemFailure({ errors }: RootStore, error: unknown): void {
  if (statusOf(error) !== 404) errors.checkErrorApi(error, false);
}
