import { DEFAULT_TOAST } from '../core/errors/errors-store';
import { type Failure, statusOf } from '../core/errors/failure';
import type { RootStore } from '../root/root-store';

/** For a dialog with something in it: a toast says what is wrong, and the page stays as usable as it was. */
export function tellFailure({ errors }: RootStore, error: unknown): void {
  if (statusOf(error) === 401) errors.checkErrorApi(error, false);
  else if ((error as Failure).response) errors.setNotificationData(error);
  else {
    errors.errorMessage(error);
    errors.pushToast({ message: (error as Failure).messageForToast ?? DEFAULT_TOAST });
  }
}
