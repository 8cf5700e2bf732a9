import {
  EDITING_NOTICE_OFFSET_TOP,
  EDITING_NOTICE_PADDING_TOP,
  EDITOR_PADDING_TOP,
  NAVBAR_HEIGHT,
  VIRTUAL_KEYBOARD_MIN_HEIGHT,
} from '../../core/constants';
import type { ScreenStore } from './screen-store';

// On phones the keyboard covers half the page, and iOS scrolls what is left. The navbar gives way to the text then.

const byClass = (name: string) => document.querySelector<HTMLElement>(`.${name}`);
const navbar = () => byClass('stick-to-top');
const editor = () => byClass('editor');
const show = (element: HTMLElement | null, shown: boolean) => element?.classList.toggle('hidden', !shown);
const setTop = (element: HTMLElement | null, px: number) => {
  if (element) element.style.marginTop = `${px}px`;
};

export const isVirtualKeyboardOpen = () =>
  !!window.visualViewport && window.screen.height - VIRTUAL_KEYBOARD_MIN_HEIGHT > window.visualViewport.height;

/** Leaves room for the notice that somebody else is editing, and for the navbar while the keyboard hides it. */
export function updateTopSpacing(screen: ScreenStore, keyboardOpen: boolean, offset: number) {
  const { uiStore, editorUI } = screen.rootStore;
  const base = keyboardOpen ? EDITOR_PADDING_TOP + NAVBAR_HEIGHT : 0;
  const notice = uiStore.currentData.noteEditor && !(keyboardOpen && offset) ? EDITING_NOTICE_PADDING_TOP : 0;
  screen.editingNotificationPositionTop = base + EDITING_NOTICE_OFFSET_TOP + (keyboardOpen ? offset : 0);
  screen.editorCmContentPaddingTop = keyboardOpen ? base + notice : notice || EDITOR_PADDING_TOP;
  editorUI.onUpdatePaddingTopForContentDOM();
}

export function onViewportChange(screen: ScreenStore, event: Event) {
  if (screen.pendingUpdate) return;
  screen.pendingUpdate = true;
  requestAnimationFrame(() => screen.hideNabBarIfVirtualKeyboardIsOpen(event.target as VisualViewport));
}

export function fitToKeyboard(screen: ScreenStore, viewport?: VisualViewport | null) {
  const { uiStore, editorUI } = screen.rootStore;
  const { isEditMode, isPreviewNote } = uiStore.currentData;
  const open = isVirtualKeyboardOpen();
  screen.pendingUpdate = false;
  if (!open) screen.hasOffset = false;

  if (!(screen.isSmallScreen && isEditMode && !isPreviewNote)) {
    show(navbar(), true);
    setTop(editor(), 0);
    return screen.onUpdatePaddingTopOfEditorContent();
  }
  if (!navbar() || !editor()) return;

  const offset = (viewport ?? window.visualViewport)?.offsetTop ?? 0;
  show(navbar(), !open);
  if (!open) {
    setTop(editor(), 0);
    screen.onUpdatePaddingTopOfEditorContent();
  } else {
    const cursor = editorUI.getCurrentCursorCoords();
    const cursorIsAbove = !!offset && !!cursor && (window.visualViewport?.height ?? 0) - cursor.top > offset;
    // Moved once for each time that the keyboard opens, or the text would jump while one types.
    if (!cursorIsAbove || !screen.hasOffset) {
      setTop(editor(), cursorIsAbove ? offset : 0);
      screen.onUpdatePaddingTopOfEditorContent(true, offset);
    }
  }
  if (offset > 0) screen.hasOffset = true;
}

export function onWindowScroll(screen: ScreenStore) {
  if (screen.navbarTopPosition > 0) {
    screen.navbarTopPosition = 0;
    screen.showNavbar();
  }
  screen.setMargin();
}

export function setMargin(screen: ScreenStore) {
  const bar = navbar();
  if (!bar || !editor()) return;
  const { top } = bar.getBoundingClientRect();
  const gap = document.documentElement.clientHeight - window.innerHeight;
  if (gap > 0) screen.hasOffset = true;
  if ((gap === 0 && screen.hasOffset) || top >= 0) return;
  screen.navbarTopPosition = -top;
  show(bar, false);
  setTop(editor(), 0);
}

export function showNavbar() {
  const inner = byClass('stick-to-top-absolute');
  if (!inner || !navbar() || !editor()) return;
  show(navbar(), true);
  setTop(inner, 0);
  setTop(editor(), 0);
}
