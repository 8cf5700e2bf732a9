import { i18n } from 'locales';
import { UploadItemType } from '../../core/enums';
import type { QuenloFile } from '../../core/files/quenlo-file';
import { appHistory } from '../../core/router/app-history';
import { hasFailed, type UploadNotificationItem } from '../../pdfs/uploads/upload-notice';
import type { RootStore } from '../../root/root-store';

interface Kind {
  /** False when what the upload made is gone. */
  open: (root: RootStore, id: string) => boolean;
  notFound: () => string;
  retry: (root: RootStore, uploadId: string) => void;
}

function openFile({ uiStore }: RootStore, file: QuenloFile | null | undefined): boolean {
  if (file) uiStore.onMenuSidebarFilesItemLinkClicked(file, () => appHistory.push(file.defaultOpenUrl));
  return !!file;
}

const kinds: Partial<Record<UploadItemType, Kind>> = {
  [UploadItemType.text]: {
    open: (root, id) => openFile(root, root.notes.findNoteByUuid(id)),
    notFound: () => i18n.t('note_not_found'),
    retry: ({ notes }, uploadId) => notes.retryNoteUpload(uploadId),
  },
  [UploadItemType.pdf]: {
    open: (root, id) => openFile(root, root.pdfs.findPdfById(id)),
    notFound: () => i18n.t('pdf_not_found'),
    retry: ({ pdfs }, uploadId) => pdfs.retryPdfUpload(uploadId),
  },
  [UploadItemType.kivo]: {
    open: ({ kivos }, id) => {
      if (!kivos.findKivo(id)) return false;
      // Looking at it must not replace what the user has copied.
      kivos.openKivo(id, false, false, false);
      return true;
    },
    notFound: () => i18n.t('kivo_not_found'),
    retry: ({ kivos }, uploadId) => kivos.retryKivoUpload(uploadId),
  },
};

/** Opens what a finished upload has made. */
export function openUpload(root: RootStore, item: UploadNotificationItem): void {
  const kind = kinds[item.type];
  const tell = (message: string) => root.errors.pushToast({ message });
  if (!item.quenloFileId || !kind) {
    if (!hasFailed(item) && !item.isUploading) tell(i18n.t('file_not_found'));
  } else if (!kind.open(root, item.quenloFileId)) tell(kind.notFound());
}

export function retryUpload(root: RootStore, { type, file, uploadingFileName, fileUniqueUUID }: UploadNotificationItem): void {
  if (file && uploadingFileName) kinds[type]?.retry(root, fileUniqueUUID);
}
