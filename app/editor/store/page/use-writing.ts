import { useEffect, useRef } from 'react';
import { IS_MOBILE } from '../../../core/constants';
import { useStores } from '../../../core/root/context';
import { elementIds } from '../../preview/elements';

const buttons = 'button, [role=button], [role=menuitem]';
const isFocusInPanes = () => !!document.getElementById(elementIds.panes)?.contains(document.activeElement);

/** Lets a writer go on writing: a press on a button leaves the focus in the text, and the save key works beside it too. */
export function useWriting(): void {
  const { editorUI, uiStore } = useStores();
  useEffect(() => {
    const onMouseDown = (event: MouseEvent) => {
      const button = event.target instanceof Element && event.target.closest(buttons);
      // A phone takes its keyboard away with the focus. What can be dragged must feel the press.
      if (button && !IS_MOBILE && isFocusInPanes() && !button.closest('[draggable=true]')) event.preventDefault();
    };
    const onKeyDown = (event: KeyboardEvent) => {
      const isSaveKey = (event.ctrlKey || event.metaKey) && !event.altKey && !event.shiftKey && event.key.toLowerCase() === 's';
      // The editor has its own keys, and those of vim save nothing.
      if (!isSaveKey || event.defaultPrevented || editorUI.keyMap === 'vim') return;
      event.preventDefault();
      if (uiStore.currentData.documentIsUnsaved) uiStore.currentData.saveCurrentDocument();
    };
    window.addEventListener('mousedown', onMouseDown);
    window.addEventListener('keydown', onKeyDown);
    return () => {
      window.removeEventListener('mousedown', onMouseDown);
      window.removeEventListener('keydown', onKeyDown);
    };
  }, [editorUI, uiStore]);
}

/** The layout has covered one pane or shown it again: the keys go on working in the one that is read or written now. */
export function useFocusOfShownPane(isEditorShown: boolean): void {
  const { editorUI, uiStore } = useStores();
  const wasEditorShown = useRef(isEditorShown);
  useEffect(() => {
    if (wasEditorShown.current === isEditorShown) return;
    wasEditorShown.current = isEditorShown;
    if (uiStore.screen.isSmallScreen || !(isFocusInPanes() || document.activeElement === document.body)) return;
    if (isEditorShown) editorUI.focus();
    else document.getElementById(elementIds.preview)?.focus();
  }, [editorUI, uiStore, isEditorShown]);
}
