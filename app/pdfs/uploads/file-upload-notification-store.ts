import type { RootStore } from '../../core/root/root-store';

export class FileUploadNotificationStore {
  constructor(readonly rootStore: RootStore) {}
}
