import { observer } from 'mobx-react-lite';
import { useStores } from '../../core/use-stores';
import { EditingNotification } from '../../documents/open/editing-notification';
import { useOnChange } from '../../editor/preview/components/use-on-change';
import { elementIds } from '../../editor/preview/elements';
import { classNames } from '../../kit';
import { EditorSkeleton } from './editor-skeleton';
import { EditorStatusBar } from './editor-status-bar';
import { EditorViewHost } from './editor-view-host';
import styles from './page.module.css';
import { PostKivoMenuHost } from './post-kivo-menu-host';

/** The editor with everything that lies over and under it. */
export const EditorContainer = observer(() => {
  const { uiStore, articles, editorUI, postKivo, preview } = useStores();
  const { screen, currentData } = uiStore;
  const { screenWidth, sidebarTabsClosed, sidebarWidth, docEditorLayout, docEditorWidth, isSmallScreen } = screen;

  const loading = [currentData.isLoadingOpenNoteByEdit, articles.isLoadingOpenArticleByEdit];
  useOnChange(() => uiStore.onNoteOrArticleLoadingChangedForEditorContainer(), [uiStore, ...loading]);
  const layout = [screenWidth, sidebarTabsClosed, sidebarWidth, docEditorLayout, docEditorWidth, preview.isLoadMathEngineStyle];
  useOnChange(() => editorUI.updateWidgets(), [editorUI, ...layout]);
  useOnChange(() => uiStore.onUpdateEditorTopSpace(), [uiStore, currentData.noteEditor]);

  return (
    <div id={elementIds.editorContent} className={styles.editorContent}>
      {postKivo.isReadyToShow && <PostKivoMenuHost key={postKivo.insertions} />}
      <EditorViewHost />
      {!isSmallScreen && (
        <footer className={classNames('status_bar_holder', styles.statusHolder)}>
          <EditorStatusBar />
        </footer>
      )}
      {currentData.isEditorCovered && <EditorSkeleton />}
      <EditingNotification />
    </div>
  );
});
