import { PDFS_PAGE_SIZE } from '../../core/constants';
import type { PdfsPage, PdfsQuery } from '../../core/http/pdfs-api';
import { forgetPages, hasMorePages, type PagedPlace, pagesAsked } from '../../documents/folders/paging';
import type { RootStore } from '../../root/root-store';

export const canFetchMorePdfs = ({ pdfs }: RootStore, place?: PagedPlace): boolean =>
  hasMorePages('olderPdfsQuery', pdfs.olderPdfsQuery, place);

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
    forgetPages(files, 'olderPdfsQuery');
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

export async function fetchFolderPdfs(root: RootStore, place: PagedPlace): Promise<void> {
  const { pdfs } = root;
  if (!canFetchMorePdfs(root, place) || pdfs.pdfsListLoading) return;
  await fetchPage(root, { ...pagesAsked(place), older_query: place.metadata.olderPdfsQuery }, (page, older) => {
    place.metadata.olderPdfsQuery = older;
    pdfs.addFetchedPdfsToList(page.pdfs, Date.now());
  });
}
