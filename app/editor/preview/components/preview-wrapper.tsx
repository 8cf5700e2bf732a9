import { observer } from 'mobx-react-lite';
import { useStores } from '../../../core/use-stores';
import { classNames } from '../../../kit';
import { elementIds } from '../elements';
import styles from './preview.module.css';
import { PreviewRight } from './preview-right';
import { useOnChange } from './use-on-change';
import { usePrinting } from './use-printing';

/** The scrolling element of the pane. */
export const PreviewWrapper = observer(() => {
  const { uiStore, preview, scroll } = useStores();
  const { screen, currentData } = uiStore;
  const { sidebarTabsClosed, docEditorLayout, isSmallScreen } = screen;

  usePrinting();
  useOnChange(() => uiStore.onSidebarVisibilityChangedForPreview(), [uiStore, sidebarTabsClosed]);
  useOnChange(() => uiStore.onDocEditorLayoutChangeForPreview(), [uiStore, docEditorLayout]);

  const isShown = preview.isPreviewVisible && (!isSmallScreen || sidebarTabsClosed);
  const className = classNames(
    'preview fontLoaded',
    currentData.isEditMode && 'scrollEditor',
    preview.tocOpen && 'scrollToc',
    styles.preview,
  );
  return (
    <section
      id={elementIds.preview}
      className={className}
      aria-label="Preview"
      // biome-ignore lint/a11y/noNoninteractiveTabindex: the arrow keys scroll what has the focus.
      tabIndex={0}
      onScroll={({ currentTarget }) => scroll.isScrolled(currentTarget) && uiStore.onPreviewScroll(currentTarget)}
    >
      {isShown && <PreviewRight />}
      {isShown && currentData.isEditMode && <div className={classNames('white-space', styles.whiteSpace)} />}
    </section>
  );
});
