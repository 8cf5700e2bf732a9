import type { FeedbackForm } from '../../core/http/user-api';
import type { RootStore } from '../../root/root-store';

const answerUnsavedChanges =
  (answer: 'accept' | 'reject' | 'cancel') =>
  ({ modal }: RootStore): void => {
    modal.onUnsavedChangesUserInput?.(answer);
    modal.closeUnsavedChangesConfirmationModal();
  };
export const onAcceptUnsavedChanges = answerUnsavedChanges('accept');
export const onRejectUnsavedChanges = answerUnsavedChanges('reject');
export const onCancelUnsavedChanges = answerUnsavedChanges('cancel');

export async function onAcceptRemoveMember({ modal, collaborators }: RootStore): Promise<void> {
  modal.closeRemoveMemberModal();
  await collaborators.remove();
}
export function onRejectRemoveMember({ modal, collaborators }: RootStore): void {
  modal.closeRemoveMemberModal();
  collaborators.setRemoving(collaborators.removingEmail, false);
}

export function onCloseOnboarding({ settings }: RootStore): void {
  settings.closeOnboarding();
}
export function onFeedbackFormSubmit({ feedback }: RootStore, form: FeedbackForm, files: readonly File[]): void {
  feedback.sendFeedback(form, files);
}
/** Each opening of the form starts anew. */
export const onFeedbackModalToggled = ({ feedback }: RootStore): void => feedback.resetState();

export function onChangeUILanguage({ settings }: RootStore, code: string): void {
  settings.changeLanguage(code);
}
