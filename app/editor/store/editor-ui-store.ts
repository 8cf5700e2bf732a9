import type { EditorView } from '@codemirror/view';
import type { QuenloFile } from '../../core/files/quenlo-file';
import type { RootStore } from '../../core/root/root-store';
import type {
  EditorPosition,
  KeyMap,
  MarkEntry,
  MarkOptions,
  OffsetMarkOptions,
  Rectangle,
  RenderedPart,
  ScrollInfo,
  ScrollPlace,
  SelectionRecord,
  TextMarkRecord,
} from './editor-types';

/** The editor of notes and articles: one view, what is typed into it, and what follows from that. */
export class EditorUIStore {
  isInsertMode = false;
  batchChangesActive = false;
  keyMap: KeyMap = 'sublime';
  markersMetaData: MarkEntry[] = [];
  markMetaDataError: MarkEntry[] = [];
  markHighlightSearch: MarkEntry[] = [];
  view: EditorView | null = null;
  /** The document whose text the editor holds; null when it holds none. Only that document may be saved from here. */
  loadedDocumentId: string | null = null;

  constructor(readonly rootStore: RootStore) {}

  get isInitialized(): boolean {
    return !!this.view;
  }
  get isDomManipulationEnabled(): boolean {
    return false;
  }
  get isInvalidYamlFields(): number | false {
    return this.markMetaDataError.length || false;
  }
  get inlineRenderingActive(): boolean {
    return false;
  }
  get readOnly(): boolean {
    return false;
  }
  get docLength(): number {
    return 0;
  }
  get vim(): { insertMode: boolean } | null {
    return null;
  }

  initCM(_host: HTMLElement): void {}
  destroyCM(): void {}
  resetState(_text: string): void {}
  clearHistory(_text = ''): void {}
  changeDocumentForEdit(_file?: QuenloFile | null, _reportIfNotReady = true): void {}

  getContent(): string {
    return '';
  }
  setValue(_text: string, _keepScroll = false): void {}
  setContent(_text: string, _fold = false, _afterFold?: () => void, _keepScroll = false): void {}
  setNewContent(_text: string): void {}
  skipOnChangeEvent(_skip = true): void {}

  posToOffset(_position: EditorPosition): number {
    return 0;
  }
  offsetToPos(_offset: number): EditorPosition {
    return { line: 0, ch: 0 };
  }
  getLine(_line: number): string {
    return '';
  }
  getLinesCount(): number {
    return 0;
  }
  lastLine(): number {
    return 0;
  }
  getCursor(): number {
    return 0;
  }
  getCursorPosition(): EditorPosition {
    return { line: 0, ch: 0 };
  }
  setCursorByOffset(_offset: number): void {}
  setCursor(_position: EditorPosition | number): void {}
  scrollIntoView(_position: EditorPosition, _place: ScrollPlace = {}): void {}
  getScrollInfo(): ScrollInfo {
    return { clientHeight: 0, clientWidth: 0, height: 0, left: 0, top: 0, width: 0 };
  }
  getPosFromCoords(_x = 0, _y = 0): EditorPosition | null {
    return null;
  }
  isContentHasOnlyHeader(): boolean {
    return false;
  }
  focus(): void {}
  rememberScrollPosition(): void {}
  restoreScrollPosition(): boolean {
    return false;
  }

  getSelection(): SelectionRecord | null {
    return null;
  }
  somethingSelected(): boolean {
    return false;
  }
  hasSelection(): boolean {
    return false;
  }
  getSelectionRange(): SelectionRecord | null {
    return null;
  }
  getCharBeforeCursor(): string | null {
    return null;
  }
  selectAll(): void {}
  setCursorToLine(_position?: EditorPosition | null): void {}
  /** Window coordinates. */
  setCursorToCoordinates(_x = 0, _y = 0): void {}
  getCursorCoordsByOffset(_offset: number): Rectangle | null {
    return null;
  }
  getCursorCoords(_position: EditorPosition): Rectangle | null {
    return null;
  }
  getCurrentCursorCoords(): Rectangle | null {
    return null;
  }
  getDefaultTextHeight(): number {
    return 0;
  }
  getDefaultCharWidth(): number {
    return 0;
  }
  getTopPositionAtLine(_line: number): number {
    return 0;
  }
  getHeightAtLastLine(): number {
    return 0;
  }
  scrollTo(_x: number, _y: number): void {}
  getContentLeftCoord(): number {
    return 0;
  }
  undo(): void {}
  replaceRange(_text: string, _from: EditorPosition, _to: EditorPosition): void {}
  addHeaderSymbol(): void {}
  foldAll(_callback?: () => void): void {}
  unFoldByOffset(_offset: number): void {}

  markText(_from: EditorPosition, _to: EditorPosition, _options: MarkOptions): TextMarkRecord | null {
    return null;
  }
  markTextByOffset(_start: number, _end: number, _options: OffsetMarkOptions): TextMarkRecord | null | undefined {
    return null;
  }
  clearTextMarker(_mark: TextMarkRecord): void {}
  addMarkHighlightSearch(_mark?: TextMarkRecord | null): void {}
  clearMarkHighlightSearch(): void {}
  highlightSearchByOffset(): void {}
  clearAllMarkMetaData(): void {}
  setMarkTextForMetadata(text: string): RenderedPart {
    return { content: text, title: '', authors: '', contentStartLine: 0 };
  }

  reconfigureExtensions(): void {}
  setSettingsLineNumbers(_shown?: boolean): void {}
  setSettingsTabSize(): void {}
  setSettingsTheme(_dark?: boolean): void {}
  onReadOnlyToggled(): void {}
  setEditorKeyMap(_keyMap: KeyMap): void {}
  setMode(): void {}
  setBatchChangeMode(_active = true): void {}
  setEditable(_editable = true): void {}
  setSettingsWidgets(): void {}
  reRenderContent(_force = false): void {}
  updateWidgets(): void {}
  onUpdatePaddingTopForContentDOM(): void {}
  keepScrollPosOnDocEditorLayoutChange(): void {}
}
