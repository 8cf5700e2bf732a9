import { i18n } from 'locales';
import { UploadItemType } from '../../core/enums';
import type { QuenloFile } from '../../core/files/quenlo-file';
import { appHistory } from '../../core/router/app-history';
import type { UploadNotificationItem } from '../../pdfs/uploads/upload-notice';
import type { RootStore } from '../../root/root-store';

interface Kind {
  find: (root: RootStore, id: string) => QuenloFile | null | undefined;
  notFound: () => string;
}
const kinds: Partial<Record<UploadItemType, Kind>> = {
  [UploadItemType.text]: { find: ({ notes }, id) => notes.findNoteByUuid(id), notFound: () => i18n.t('note_not_found') },
  [UploadItemType.pdf]: { find: ({ pdfs }, id) => pdfs.findPdfById(id), notFound: () => i18n.t('pdf_not_found') },
  [UploadItemType.kivo]: {
    find: ({ kivos }, id) => kivos.kivosListAsQuenloFiles.find((kivo) => kivo.id === id),
    notFound: () => i18n.t('kivo_not_found'),
  },
};

export const hasFailed = ({ errorMessage, errors }: UploadNotificationItem): boolean => !!errorMessage || !!errors?.length;

/** Opens what a finished upload has made. */
export function openUpload(root: RootStore, item: UploadNotificationItem): void {
  const kind = kinds[item.type];
  const tell = (message: string) => root.errors.pushToast({ message });
  if (!item.quenloFileId || !kind) {
    if (!hasFailed(item) && !item.isUploading) tell(i18n.t('file_not_found'));
    return;
  }
  const file = kind.find(root, item.quenloFileId);
  if (file) root.uiStore.onMenuSidebarFilesItemLinkClicked(file, () => appHistory.push(file.defaultOpenUrl));
  else tell(kind.notFound());
}

export function retryUpload({ notes, pdfs }: RootStore, { type, file, uploadingFileName, fileUniqueUUID }: UploadNotificationItem): void {
  if (!file || !uploadingFileName) return;
  if (type === UploadItemType.text) notes.retryNoteUpload(fileUniqueUUID);
  if (type === UploadItemType.pdf) pdfs.retryPdfUpload(fileUniqueUUID);
}
