import { type Failure, isRefusal, statusOf } from '../core/errors/failure';
import type { RootStore } from '../root/root-store';

/**
 * Something that the user has asked for was not done. He hears why the server refused it, whatever the status: the item may
 * be any of a list, so a missing one says nothing of the page that is open. An error of this page is only reported.
 */
export function reportFailure({ errors }: RootStore, error: unknown): void {
  if (!(error as Failure).response) errors.errorMessage(error);
  else if (isRefusal(error) && statusOf(error) !== 401) errors.setNotificationData(error);
  else errors.checkErrorApi(error);
}
