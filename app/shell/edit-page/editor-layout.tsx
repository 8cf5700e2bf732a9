import { Eye, Pencil } from 'lucide-react';
import { observer } from 'mobx-react-lite';
import { IS_MOBILE } from '../../core/device';
import { useStores } from '../../core/use-stores';
import { elementIds } from '../../editor/preview/elements';
import { classNames, FloatingRoundButton } from '../../kit';
import { EditorPreviewPanes } from './editor-preview-panes';
import styles from './page.module.css';

export const EditorLayout = () => (
  <div className={classNames('editorMarkdown_wrapper', styles.wrapper)}>
    <EditorPreviewPanes />
    <PaneSwitch />
  </div>
);

/** A phone shows one pane; this button goes to the other one. */
const PaneSwitch = observer(() => {
  const { editorUI, postKivo, uiStore } = useStores();
  const { screen, currentData } = uiStore;
  // The options of a kivo take its place for a while.
  if (!IS_MOBILE || !screen.isSmallScreen || !screen.sidebarTabsClosed || postKivo.isReadyToShow) return null;
  const { isPreviewNote } = currentData;
  // It would cover the buttons that find and replace.
  if (editorUI.findPanel.dom && !isPreviewNote) return null;
  return (
    <FloatingRoundButton
      id={elementIds.paneSwitch}
      className={styles.paneSwitch}
      aria-label={isPreviewNote ? 'Editor' : 'Preview'}
      onClick={isPreviewNote ? uiStore.onNoteEditorModeButtonClicked : uiStore.onNotePreviewModeButtonClicked}
    >
      {isPreviewNote ? <Pencil /> : <Eye />}
    </FloatingRoundButton>
  );
});
