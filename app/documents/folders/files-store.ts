import { makeAutoObservable, observableRef } from 'mobx';
import { QuenloFile } from '../../core/files/quenlo-file';
import type { RootStore } from '../../core/root/root-store';
import type { ScrollAlignment, ScrollableList } from '../list-scrolling';
import type { ChannelMessage } from '../realtime/channel-message';

export type FilesListType = 'all' | 'owned' | 'shared';

/** The user's folders, and the list of everything that lies in them. */
export class FilesStore {
  filesListType: FilesListType = 'all';
  readonly rootFolder: QuenloFile;
  currentFolder: QuenloFile;
  isLoadingFoldersList = false;
  isDeletingFiles = false;
  isMovingFiles = false;
  isUndoingMove = false;
  isCreatingFolder = false;
  isRenamingFolder = false;
  isDeletingFolder = false;
  searchQuery = '';
  filesListComponentOverscanCount = 1;
  filesListComponent?: ScrollableList | null = undefined;

  constructor(readonly rootStore: RootStore) {
    this.rootFolder = new QuenloFile(rootStore, 'folder', { id: '', name: 'Files', path: '', modified_at: new Date(), children: [] });
    this.currentFolder = this.rootFolder;
    makeAutoObservable(
      this,
      { rootStore: false, filesListComponent: false, rootFolder: false, currentFolder: observableRef },
      { autoBind: true },
    );
  }

  get isLoadingFilesList(): boolean {
    return this.isLoadingFoldersList;
  }
  get activeFilesList(): QuenloFile[] {
    return [];
  }
  get allFilesList(): QuenloFile[] {
    return [];
  }
  get currentLevelFoldersList(): QuenloFile[] {
    return this.currentFolder.subfolders;
  }
  get currentFolderIsRoot() {
    return !this.currentFolder.id;
  }
  get currentFolderIsDeepestAllowed() {
    return this.currentFolder.folderLevel >= 255;
  }
  get currentFolderPath(): QuenloFile[] {
    return this.currentFolder.foldersPath;
  }
  get uniqueFolderName(): string {
    return '';
  }
  get effectiveSearchQuery() {
    return this.searchQuery.trim().toLowerCase();
  }

  setFilesListType(type: FilesListType) {
    this.filesListType = type;
  }
  search(text: string) {
    this.searchQuery = text;
  }
  setUndoingMove(undoing = true) {
    this.isUndoingMove = undoing;
  }
  setCreatingFolder(creating = true) {
    this.isCreatingFolder = creating;
  }
  setRenamingFolder(renaming = true) {
    this.isRenamingFolder = renaming;
  }
  setFilesListComponent(list?: ScrollableList | null) {
    this.filesListComponent = list;
  }
  setFilesListComponentOverscanCount(count: number) {
    this.filesListComponentOverscanCount = Math.max(count, 1);
  }
  setCurrentFolder(_folder: QuenloFile) {}
  scrollToFile(_id: string, _alignment: ScrollAlignment = 'auto') {}

  findFolderById(id: string): QuenloFile | undefined {
    return this.rootFolder.findSubfolderByIdRecursively(id);
  }
  findNoteByUuid(uuid: string): QuenloFile | undefined {
    return this.rootStore.notes.findNoteByUuid(uuid);
  }
  findPdfById(_id: string): QuenloFile | undefined {
    return undefined;
  }
  findKivoById(_id: string): QuenloFile | undefined {
    return undefined;
  }
  findKivoByIdInSearchResult(_id: string): QuenloFile | undefined {
    return undefined;
  }

  async fetchFolders(): Promise<void> {}
  async createNewFolderInCurrentFolder(_name: string, _onCreated?: (folder: QuenloFile) => void): Promise<void> {}
  async createNewFolder(_name: string, _parent: QuenloFile, _onCreated?: (folder: QuenloFile) => void): Promise<void> {}
  async renameFolder(_folder: QuenloFile, _name: string, _onDone?: () => void): Promise<void> {}
  async renameFile(_file: QuenloFile, _name: string, _onDone?: () => void): Promise<void> {}
  async moveFilesToFolder(_files: QuenloFile[], _folderId: string): Promise<void> {}
  async deleteFiles(_files: QuenloFile[]): Promise<void> {}
  async deleteFolder(_folder: QuenloFile): Promise<void> {}
  handleFoldersMessage(_message: ChannelMessage) {}
}
