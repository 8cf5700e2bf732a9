import type { ChangeDesc } from '@codemirror/state';
import { makeAutoObservable, observableRef } from 'mobx';
import type { KivoRecord } from '../../core/files/records';
import { elementIds } from '../../editor/preview/elements';
import type { RootStore } from '../../root/root-store';
import { insertedText, KivoInsertionType, kivoOptions, type PostKivoOption } from './options';
import { atScreenBottom, type MenuPlace, menuHeight, placeMenu, tallestOption } from './placement';

export const POST_KIVO_MENU_ID = 'post-kivo-options-menu';
const GAP_TO_MENU = 5;

/**
 * A kivo goes into the note at once, in the most likely form. The menu beside it changes the form in place, keeps it or takes
 * it away again; all of it is one step of the editor's history.
 */
export class PostKivoStore {
  isOpenSelectionMenu = false;
  isReadyToShow = false;
  /** One kivo after the other is put in: each next one goes below the last. */
  isKivoPasting = false;
  menuPositions: MenuPlace = atScreenBottom;
  optionsList: PostKivoOption[] = [];
  /** The rest of the line has moved down, behind an empty one. */
  private hasExtraLineEnd = false;
  /** The inserted text, moved along with whatever changes around it. */
  private range: { from: number; to: number } | null = null;

  constructor(readonly rootStore: RootStore) {
    makeAutoObservable<this, 'range' | 'hasExtraLineEnd'>(
      this,
      { rootStore: false, menuPositions: observableRef, optionsList: observableRef, range: false, hasExtraLineEnd: false },
      { autoBind: true },
    );
  }

  private get firstOptionShouldBeText(): boolean {
    const { editorUI, uiStore } = this.rootStore;
    return !uiStore.screen.isSmallScreen && !this.isKivoPasting && !!editorUI.getLine(editorUI.getCursorPosition().line - 1);
  }
  /** Behind other characters of a line a kivo goes on with the line. */
  getDefaultKivoOption(): number {
    const { editorUI, uiStore } = this.rootStore;
    const before = this.range ? editorUI.state.sliceDoc(Math.max(this.range.from - 1, 0), this.range.from) : editorUI.getCharBeforeCursor();
    const inline = this.optionsList.findIndex(({ type }) => type === KivoInsertionType.text);
    return before && before !== '\n' && !uiStore.screen.isSmallScreen ? Math.max(inline, 0) : 0;
  }

  openPostKivoOptionSelectionMenu(kivo: KivoRecord): void {
    const { editorUI, settings, uiStore } = this.rootStore;
    if (this.isOpenSelectionMenu) this.closeSelectionMenu();
    if (!editorUI.isDomManipulationEnabled || editorUI.readOnly) return;
    this.optionsList = kivoOptions(kivo, {
      isSmall: uiStore.screen.isSmallScreen,
      textFirst: this.firstOptionShouldBeText,
      delimiters: settings.delimiterIndexes,
    });
    if (!this.optionsList.length) return;
    this.isOpenSelectionMenu = true;
    editorUI.isolateUndoStep();
    this.insertFirstOption();
    this.isReadyToShow = true;
    editorUI.setBatchChangeMode(true);
    this.isKivoPasting = true;
  }

  private insertFirstOption(): void {
    const { editorUI } = this.rootStore;
    const cursor = editorUI.getCursor();
    const { line, ch } = editorUI.getCursorPosition();
    const text = insertedText(this.optionsList[this.getDefaultKivoOption()]);
    const gap = this.isKivoPasting ? '\n\n' : '';
    this.hasExtraLineEnd = !gap && ch < editorUI.getLine(line).length;
    this.replace(cursor, cursor, gap + text + (this.hasExtraLineEnd ? '\n' : ''));
    const from = cursor + gap.length;
    this.range = { from, to: from + text.length };
    this.scrollToInsertedKivo();
    this.positionMenu();
  }
  private replace(from: number, to: number, text: string): void {
    const { editorUI } = this.rootStore;
    editorUI.replaceRange(text, editorUI.offsetToPos(from), editorUI.offsetToPos(to));
  }
  /** The editor tells of each change, also of those that others have made. */
  followChanges(changes: ChangeDesc): void {
    if (this.range) this.range = { from: changes.mapPos(this.range.from, 1), to: changes.mapPos(this.range.to, -1) };
  }

  chooseKivoOption(index: number): void {
    if (!this.range) return;
    const { from, to } = this.range;
    const text = insertedText(this.optionsList[index]);
    this.replace(from, to, text);
    this.range = { from, to: from + text.length };
    this.scrollToInsertedKivo();
  }
  deleteInsertedKivo(): void {
    if (!this.range) return;
    const { from, to } = this.range;
    this.replace(from, to + Number(this.hasExtraLineEnd), '');
    this.range = { from, to: from };
    this.closeSelectionMenu(true);
    this.isKivoPasting = false;
  }
  /** Takes the insertion back, and everything that was chosen for it. */
  undoInsertion(): void {
    const { editorUI } = this.rootStore;
    editorUI.undo();
    this.closeSelectionMenu(false, false);
    this.isKivoPasting = false;
    editorUI.focus();
  }

  closeSelectionMenu(afterDelete = false, moveCursor = true): void {
    if (!this.isOpenSelectionMenu) return;
    const { editorUI } = this.rootStore;
    const { range } = this;
    this.isOpenSelectionMenu = false;
    this.isReadyToShow = false;
    this.optionsList = [];
    this.range = null;
    editorUI.setBatchChangeMode(false);
    editorUI.setEditable(true);
    editorUI.isolateUndoStep();
    if (range && moveCursor) editorUI.setCursorToLine(editorUI.offsetToPos(afterDelete ? range.from : range.to));
  }
  closePostKivoSelectionMenu(): void {
    this.closeSelectionMenu();
    this.isKivoPasting = false;
  }
  setIsKivoPasting(pasting: boolean): void {
    this.isKivoPasting = pasting;
  }

  positionMenu(): void {
    const { editorUI, uiStore } = this.rootStore;
    const wrapper = document.getElementById(elementIds.editorContent);
    if (!wrapper || !this.range) return;
    const place = editorUI.getCursorCoordsByOffset(this.range.from);
    if (uiStore.screen.isSmallScreen) this.menuPositions = atScreenBottom;
    else if (!place) this.menuPositions = { top: '0', bottom: 'initial', left: '0' };
    else {
      const { height, width } = editorUI.getScrollInfo();
      const lineHeight = editorUI.getDefaultTextHeight();
      this.menuPositions = placeMenu({
        cursorTop: place.top,
        left: editorUI.getContentLeftCoord() - wrapper.getBoundingClientRect().left,
        contentHeight: height,
        windowHeight: window.innerHeight,
        menuHeight: menuHeight(this.optionsList),
        textHeight: tallestOption(this.optionsList, width, editorUI.getDefaultCharWidth(), lineHeight) + 2 * lineHeight,
      });
    }
  }
  /** On phones the menu covers the bottom of the screen: the text must stay above it. */
  scrollToInsertedKivo(): void {
    const { editorUI, uiStore } = this.rootStore;
    if (!this.range) return;
    const end = editorUI.offsetToPos(this.range.to);
    const menu = document.getElementById(POST_KIVO_MENU_ID)?.offsetHeight ?? 0;
    editorUI.scrollIntoView(end, uiStore.screen.isSmallScreen ? { y: 'end', yMargin: menu + GAP_TO_MENU } : {});
  }
}
