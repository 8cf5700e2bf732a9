import { makeAutoObservable, observableRef, runInAction } from 'mobx';
import { QuenloFile } from '../core/files/quenlo-file';
import type { KivoRecord } from '../core/files/records';
import type { ChannelMessage } from '../documents/realtime/channel-message';
import type { RootStore } from '../root/root-store';

/** The user's kivos. This build lists those that the server has; it takes in no captures and no drawings yet. */
export class KivosModel {
  kivosList: KivoRecord[] = [];
  kivosListLoading = false;
  isRenamingKivo = false;
  worker: Worker | null = null;

  constructor(readonly rootStore: RootStore) {
    makeAutoObservable(this, { rootStore: false, worker: observableRef }, { autoBind: true });
  }

  get kivosListAsQuenloFiles(): QuenloFile[] {
    return this.kivosList.map((kivo) => new QuenloFile(this.rootStore, 'kivo', kivo));
  }
  /** The kivos that a search by content found. There is no such search yet. */
  readonly kivosSearchResultListAsQuenloFiles: QuenloFile[] = [];

  get currentKivo(): KivoRecord | null {
    return this.rootStore.uiStore.currentFile?.kivoData ?? null;
  }

  async fetchKivos(): Promise<void> {
    this.kivosListLoading = true;
    try {
      const { data } = await this.rootStore.restClient.get<{ kivos: KivoRecord[] }>('/v1/kivos');
      runInAction(() => {
        this.kivosList = data.kivos;
      });
    } catch (error) {
      this.rootStore.errors.checkError(error);
      throw error;
    } finally {
      runInAction(() => {
        this.kivosListLoading = false;
      });
    }
  }
  async fetchKivoById(id: string): Promise<KivoRecord | null> {
    return this.kivosList.find((kivo) => kivo.id === id) ?? null;
  }

  async deleteKivos(ids: string[]): Promise<void> {
    await this.change(async () => {
      await this.rootStore.apiKivos.deleteKivosById(ids);
      this.rootStore.modal.closeKivoDeleteModal();
      runInAction(() => {
        this.kivosList = this.kivosList.filter((kivo) => !ids.includes(kivo.id));
      });
    });
  }
  async deleteKivo(id: string): Promise<void> {
    await this.deleteKivos([id]);
  }
  async moveKivoToFolder(id: string, folderId: string): Promise<void> {
    await this.change(async () => this.takeRecord(await this.rootStore.apiKivos.patchKivoByUuid(id, { folder_id: folderId })));
  }
  async renameKivo(title: string, id: string, onDone?: () => void): Promise<void> {
    if (!title || !id) return;
    this.isRenamingKivo = true;
    await this.change(async () => {
      this.takeRecord(await this.rootStore.apiKivos.patchKivoByUuid(id, { title }));
      onDone?.();
    });
    runInAction(() => {
      this.isRenamingKivo = false;
    });
  }
  private async change(run: () => Promise<void>): Promise<void> {
    await run().catch(this.rootStore.errors.checkErrorApi);
  }
  private takeRecord(record: KivoRecord): void {
    const known = this.kivosList.find((kivo) => kivo.id === record.id);
    if (known) Object.assign(known, record);
    else this.kivosList.unshift(record);
  }

  /** Another page changed the list: it is short, so it is read again. */
  handleKivoMessage(_message?: ChannelMessage): void {
    this.fetchKivos().catch(() => {});
  }

  /** Nothing is rendered for kivos yet, so nothing comes back. */
  getMessageFromWorker(_done?: (data: unknown) => void, _event?: MessageEvent): void {}
  async copyImageToClipboardWeb(url: string): Promise<void> {
    await navigator.clipboard.write([new ClipboardItem({ 'image/png': fetch(url).then((image) => image.blob()) })]);
  }

  // What the hosts hand over. The user is told that it goes nowhere.
  addDrawing(..._drawing: unknown[]): void {
    this.refuseCapture();
  }
  uploadScreenshot(..._capture: unknown[]): void {
    this.refuseCapture();
  }
  uploadScreenshotMultipart(..._capture: unknown[]): void {
    this.refuseCapture();
  }
  setAutoOpenKivo(_open: boolean): void {}
  /** None is ever on its way into a note. */
  cancelInsertingKivosIntoNote(): void {}
  private refuseCapture(): void {
    this.rootStore.errors.pushToast({ message: 'This version takes in no screenshots and drawings.' });
  }
}
