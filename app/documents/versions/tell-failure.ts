import { isCancel } from 'axios';
import { i18n } from 'locales';
import type { Failure } from '../../core/errors/failure';
import type { RootStore } from '../../root/root-store';

/**
 * A request of the version history failed. When the user had left its view, he is told by the text `key` what was given
 * up; otherwise the failure is handled like any other.
 */
export function tellFailure({ errors }: RootStore, error: unknown, key: string, values: Record<string, unknown>): void {
  if (isCancel(error)) errors.pushToast({ message: i18n.t(key, values) });
  else if ((error as Failure).response) errors.checkErrorApi(error);
  else errors.checkError(error);
}
