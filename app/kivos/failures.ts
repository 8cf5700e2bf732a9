import { DEFAULT_TOAST } from '../core/errors/errors-store';
import type { Failure } from '../core/errors/failure';
import { reportFailure } from '../documents/report-failure';
import type { RootStore } from '../root/root-store';

/** For a dialog with something in it: it stays open, so the user hears of an error of this page too. */
export function tellFailure(root: RootStore, error: unknown): void {
  const { messageForToast, response } = error as Failure;
  reportFailure(root, error);
  if (!response) root.errors.pushToast({ message: messageForToast ?? DEFAULT_TOAST });
}
