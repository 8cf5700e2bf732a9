import { makeAutoObservable, observableShallow, runInAction } from 'mobx';
import { MAX_PDF_NAME_LENGTH, PDFS_PAGE_SIZE } from '../core/constants';
import { QuenloFile } from '../core/files/quenlo-file';
import type { ChannelMessage } from '../documents/realtime/channel-message';
import type { RootStore } from '../root/root-store';
import { findPdf } from './list/find-pdf';

/** The user's PDFs. This build lists those that the server has; it takes in no new ones yet. */
export class PdfsStore {
  pdfsList: QuenloFile[] = [];
  pdfsListLoading = false;
  isRenamingPdf = false;
  /** The PDFs whose conversion has just ended. */
  showNotificationPdfs: QuenloFile[] = [];

  constructor(readonly rootStore: RootStore) {
    makeAutoObservable(
      this,
      { rootStore: false, pdfsList: observableShallow, showNotificationPdfs: observableShallow },
      { autoBind: true },
    );
  }

  async fetchPdfs(): Promise<void> {
    this.pdfsListLoading = true;
    try {
      const { pdfs } = await this.rootStore.apiPdfs.getPdfs({ limit: PDFS_PAGE_SIZE });
      runInAction(() => {
        this.pdfsList = pdfs.map((pdf) => new QuenloFile(this.rootStore, 'pdf', pdf));
      });
    } catch (error) {
      this.rootStore.errors.checkError(error);
      throw error;
    } finally {
      runInAction(() => {
        this.pdfsListLoading = false;
      });
    }
  }
  findPdfById(id: string): QuenloFile | undefined {
    return this.pdfsList.find((pdf) => pdf.id === id);
  }

  /** Also one beyond the pages of the list that were loaded. Nothing when it doesn't exist. */
  findPdf(id: string): Promise<QuenloFile | undefined> {
    return findPdf(this.rootStore, id);
  }

  async deletePdfs(ids: string[]): Promise<void> {
    await this.change(async () => {
      await Promise.all(ids.map((id) => this.rootStore.apiPdfs.deletePdfById(id)));
      runInAction(() => {
        this.pdfsList = this.pdfsList.filter((pdf) => !ids.includes(pdf.id));
      });
    });
  }
  async movePdfToFolder(id: string, folderId: string): Promise<void> {
    await this.change(() => this.patch(id, { folder_id: folderId }));
  }
  async renamePdf(name: string, id: string, onDone?: () => void): Promise<void> {
    if (!name || name.length > MAX_PDF_NAME_LENGTH) return;
    this.isRenamingPdf = true;
    await this.change(async () => {
      await this.patch(id, { input_file: name });
      onDone?.();
    });
    runInAction(() => {
      this.isRenamingPdf = false;
    });
  }
  private async patch(id: string, changes: { folder_id?: string; input_file?: string }): Promise<void> {
    const { data } = await this.rootStore.apiPdfs.patchPdfById(id, changes);
    this.findPdfById(id)?.updateData(data);
  }
  private async change(run: () => Promise<void>): Promise<void> {
    await run().catch(this.rootStore.errors.checkErrorApi);
  }

  /** Another page changed the list: it is short, so it is read again. */
  handlePdfMessage(_message?: ChannelMessage): void {
    this.fetchPdfs().catch(() => {});
  }
  /** What a mobile host hands over. The user is told that it goes nowhere. */
  pastePdf(_file: File, _options: object, _name: string, onDone: (uploaded: boolean) => void): void {
    this.rootStore.errors.pushToast({ message: 'This version takes in no PDFs.' });
    onDone(false);
  }
}
