import type { Failure } from '../core/errors/failure';
import type { RootStore } from '../root/root-store';

/** A refusal of the server goes to the user as far as he must know it; an error of this page is only reported. */
export function reportFailure({ errors }: RootStore, error: unknown): void {
  if ((error as Failure).response) errors.checkErrorApi(error);
  else errors.errorMessage(error);
}
