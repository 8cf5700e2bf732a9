import type { AxiosResponse } from 'axios';
import { makeAutoObservable, observableRef } from 'mobx';
import type { QuenloFile } from '../../core/files/quenlo-file';
import type { NoteRecord } from '../../core/files/records';
import type { RootStore } from '../../core/root/root-store';
import type { ChannelMessage } from '../realtime/channel-message';
import { DocumentSaveState } from './save-state';

export { DocumentSaveState } from './save-state';

type Timer = ReturnType<typeof setTimeout>;

/** The one document that is open, and whether its text is safe. */
export class CurrentDataStore {
  currentFile?: QuenloFile = undefined;
  /** The item whose title is being edited in a list. */
  renamingFile?: QuenloFile = undefined;
  /** The front matter of the open article. */
  metadata?: Record<string, unknown> = undefined;
  /** Another user who is editing the open note. */
  noteEditor = '';
  rawContent = '';
  isLoadingOpenNoteByEdit = false;
  isPreviewNote = false;
  isEditMode = false;
  /** A save that the user asked for when leaving is running. */
  isSavingNote = false;
  /** The server has a newer text than the one that the editor's is based on. */
  isNoteUnsynced = false;
  /** The editor's line on which an article's body begins. */
  contentStartLine?: number = undefined;
  searchQuery = '';
  documentSaveState: DocumentSaveState = DocumentSaveState.clean;
  /** Text is waiting because the last save failed. "Saved" must not be shown meanwhile. */
  isSaveFailed = false;

  autosaveTimeout?: Timer = undefined;
  noteEditorTimerId?: Timer = undefined;

  constructor(readonly rootStore: RootStore) {
    makeAutoObservable(
      this,
      {
        rootStore: false,
        autosaveTimeout: false,
        noteEditorTimerId: false,
        currentFile: observableRef,
        renamingFile: observableRef,
        metadata: observableRef,
      },
      { autoBind: true },
    );
  }

  get documentIsUnsaved() {
    return this.documentSaveState === DocumentSaveState.unsaved;
  }
  setDocumentStateClean() {
    this.documentSaveState = DocumentSaveState.clean;
  }
  setDocumentStateUnsaved() {
    this.documentSaveState = DocumentSaveState.unsaved;
  }
  setDocumentStateSaving() {
    this.documentSaveState = DocumentSaveState.saving;
  }
  setCurrentNoteUnsynced(unsynced: boolean) {
    this.isNoteUnsynced = unsynced;
  }
  setIsSavingNote(saving: boolean) {
    this.isSavingNote = saving;
  }
  setIsEditMode(editing: boolean) {
    this.isEditMode = editing;
  }
  setIsPreviewNote(preview: boolean) {
    this.isPreviewNote = preview;
  }
  setIsPreviewNoteWithButton(_preview: boolean) {}
  setRenamingFile(file: QuenloFile) {
    this.renamingFile = file;
  }
  resetRenamingFile() {
    this.renamingFile = undefined;
  }
  setMetaData(metadata: Record<string, unknown> | undefined, contentStartLine: number) {
    this.metadata = metadata;
    this.contentStartLine = contentStartLine;
  }

  // What is open
  setCurrentFile(_file?: QuenloFile) {}
  resetCurrentFile() {}
  setCurrentDataForNote(_note?: QuenloFile, _preview = false) {}
  setCurrentDataForArticle(_article?: QuenloFile) {}
  clearCurrentData() {}
  resetCurrentNoteInfo() {}
  moveTitle() {}

  // Saving and leaving
  autoSave() {}
  clearAutoSave() {}
  async saveCurrentDocument(): Promise<void> {}
  async saveNote(): Promise<boolean> {
    return true;
  }
  async checkForUnsavedChanges(): Promise<boolean> {
    return true;
  }
  async confirmToSaveNote(_leaving = true): Promise<boolean> {
    return true;
  }
  confirmToRefreshNote(_leaving: boolean): boolean {
    return true;
  }

  // Local drafts
  saveContentToLocalStorage() {}
  getCurrentContentFromLocalStorage(_opening: QuenloFile, _whenNone: () => void): boolean {
    return false;
  }
  removeCurrentContentFromLocalStorage() {}
  /** Keeps the unsaved text over a sign-in. False when the browser refuses: the page must stay. */
  keepUnsavedText(): boolean {
    return true;
  }

  // Opening
  async openDocumentForEdit(_id: string | undefined, _isArticle: boolean): Promise<void> {}
  async fetchDocumentForEdit(_isArticle: boolean, _name?: string): Promise<void> {}
  async openNoteByName(_uuid: string): Promise<void> {}
  async fetchNote(_name: string, _intoEditor = true): Promise<true> {
    return true;
  }
  async fetchNoteForEdit(_name: string): Promise<void> {}
  async getNoteForPreviewPage(_userName: string, _noteName: string): Promise<void> {}
  async previewNote(_userName: string, _noteName: string): Promise<void> {}
  async previewPublicNote(_userName: string, _noteName: string): Promise<void> {}
  getPublicNote(_userName: string, _noteName: string): Promise<AxiosResponse<NoteRecord>> {
    return Promise.reject(new Error('Not there yet'));
  }
  switchToNoteForPreview(_note?: QuenloFile) {}
  async getNoteForRawPage(_userName: string, _noteName: string): Promise<void> {}
  async rawNote(_userName: string, _noteName: string): Promise<void> {}
  async rawPublicNote(_userName = '', _noteName = ''): Promise<void> {}
  RedirectDocNotFound() {}
  async changeNoteStatus(_isPublic = false): Promise<void> {}
  replaceFieldsForCurrentNote(_record: NoteRecord) {}

  // What others do with the open note
  async handleNoteCollabMessage(_message: ChannelMessage): Promise<void> {}
  async fetchCurrentNoteUpdates(_uuid: string): Promise<void> {}
  setNoteEditor(_name: string) {}
  resetNoteEditor() {
    this.setNoteEditor('');
  }
}
