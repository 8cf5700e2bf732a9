import type { AxiosError } from 'axios';
import { QuenloFile } from '../../core/files/quenlo-file';
import type { RootStore } from '../../root/root-store';

/** Looks in the list and at the open document, then asks the server. */
export async function findPdf(root: RootStore, id: string): Promise<QuenloFile | undefined> {
  const { apiPdfs, pdfs, uiStore } = root;
  const known = pdfs.findPdfById(id) ?? (uiStore.currentFile?.id === id ? uiStore.currentFile : undefined);
  if (known) return known;
  try {
    const { pdf } = await apiPdfs.getPdf(id);
    return pdf && new QuenloFile(root, 'pdf', pdf);
  } catch (error) {
    if ((error as AxiosError).response?.status === 404) return undefined;
    throw error;
  }
}
