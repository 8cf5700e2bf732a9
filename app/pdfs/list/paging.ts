import { PDFS_PAGE_SIZE } from '../../core/constants';
import type { QuenloFile } from '../../core/files/quenlo-file';
import type { PdfsPage, PdfsQuery } from '../../core/http/pdfs-api';
import { forgetFolderPages } from '../../documents/folders/paging';
import type { RootStore } from '../../root/root-store';

/** Without a folder: of all PDFs. A folder that was never asked for may have some. */
export function canFetchMorePdfs({ pdfs }: RootStore, folder?: QuenloFile): boolean {
  if (!folder) return !!pdfs.olderPdfsQuery;
  return folder.metadata.olderPdfsQuery === undefined || folder.metadata.olderPdfsQuery !== '';
}

async function fetchPage({ apiPdfs, errors, pdfs }: RootStore, query: PdfsQuery, take: (page: PdfsPage, older: string) => void) {
  pdfs.pdfsListLoading = true;
  try {
    const page = await apiPdfs.getPdfs({ limit: PDFS_PAGE_SIZE, ...query });
    if (page) take(page, page.pagination?.older_query ?? '');
  } catch (error) {
    errors.checkError(error);
    throw error;
  } finally {
    pdfs.pdfsListLoading = false;
  }
}

export async function fetchPdfs(root: RootStore): Promise<void> {
  const { files, pdfs } = root;
  pdfs.pdfsList = [];
  await fetchPage(root, {}, (page, older) => {
    pdfs.olderPdfsQuery = older;
    forgetFolderPages(files.rootFolder, 'olderPdfsQuery');
    files.currentFolder.metadata.olderPdfsQuery = older;
    pdfs.addFetchedPdfsToList(page.pdfs);
  });
}

export async function fetchMorePdfs(root: RootStore): Promise<void> {
  const { pdfs } = root;
  if (!pdfs.olderPdfsQuery || pdfs.pdfsListLoading) return;
  await fetchPage(root, { older_query: pdfs.olderPdfsQuery }, (page, older) => {
    pdfs.olderPdfsQuery = older;
    // Later pages stand below the first one, also in lists that sort.
    pdfs.addFetchedPdfsToList(page.pdfs, Date.now());
  });
}

export async function fetchFolderPdfs(root: RootStore, folder: QuenloFile): Promise<void> {
  const { pdfs } = root;
  if (!canFetchMorePdfs(root, folder) || pdfs.pdfsListLoading) return;
  await fetchPage(root, { folder_id: folder.id, older_query: folder.metadata.olderPdfsQuery }, (page, older) => {
    folder.metadata.olderPdfsQuery = older;
    pdfs.addFetchedPdfsToList(page.pdfs, Date.now());
  });
}
