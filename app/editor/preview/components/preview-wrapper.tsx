import { observer } from 'mobx-react-lite';
import { useRef } from 'react';
import { useStores } from '../../../core/use-stores';
import { classNames } from '../../../kit';
import { elementIds } from '../elements';
import styles from './preview.module.css';
import { PreviewRight } from './preview-right';
import { useOnChange } from './use-on-change';

/** The scrolling element of the pane. */
export const PreviewWrapper = observer(() => {
  const { uiStore, preview } = useStores();
  const { screen, currentData } = uiStore;
  const { sidebarTabsClosed, docEditorLayout, isSmallScreen } = screen;
  const element = useRef<HTMLDivElement>(null);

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
      ref={element}
      className={className}
      aria-label="Preview"
      // biome-ignore lint/a11y/noNoninteractiveTabindex: the arrow keys scroll what has the focus.
      tabIndex={0}
      onScroll={() => element.current && uiStore.onPreviewScroll(element.current)}
    >
      {isShown && <PreviewRight />}
      {isShown && currentData.isEditMode && <div className={classNames('white-space', styles.whiteSpace)} />}
    </section>
  );
});
