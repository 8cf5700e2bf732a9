import { makeAutoObservable, runInAction } from 'mobx';
import type { RootStore } from '../../root/root-store';
import type { FeedbackForm } from '../http/user-api';

/** The sending of the support form. */
export class FeedbackStore {
  sending = false;
  sent = false;

  constructor(readonly rootStore: RootStore) {
    makeAutoObservable(this, { rootStore: false }, { autoBind: true });
  }

  resetState() {
    this.sending = false;
    this.sent = false;
  }
  async sendFeedback(form: FeedbackForm, files: readonly File[] = []) {
    const { apiUser, errors } = this.rootStore;
    this.sending = true;
    errors.clearError();
    const failure = await apiUser.sendFeedback(form, files).then(
      () => undefined,
      (error: unknown) => error,
    );
    runInAction(() => {
      this.sending = false;
      this.sent = !failure;
    });
    if (failure) errors.checkError(failure);
  }
}
