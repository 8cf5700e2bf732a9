import { observer } from 'mobx-react-lite';
import { useEffect, useLayoutEffect } from 'react';
import { useStores } from '../../core/use-stores';
import { PreviewContentHtml } from '../../editor/preview/components/preview-content-html';
import styles from './viewer.module.css';

/** The text that was read from a PDF, typeset. */
export const PdfQmdViewer = observer(() => {
  const { pdfViewByImages: view, uiStore } = useStores();
  useLayoutEffect(() => uiStore.onPdfQmdViewerDidMount(), [uiStore]);
  useEffect(() => {
    uiStore.onPdfQmdViewerDidMountAndRendered();
    return () => uiStore.onPdfQmdViewerWillUnmount();
  }, [uiStore]);
  return (
    <section
      id="preview"
      className={`preview fontLoaded main-content ${styles.text}`}
      style={{ opacity: view.isScrollSyncing ? 0 : 1 }}
      aria-label="Converted text"
      // biome-ignore lint/a11y/noNoninteractiveTabindex: the arrow keys scroll what has the focus.
      tabIndex={0}
    >
      <div className={`w-pdf-max ${styles.textSheet}`}>
        <PreviewContentHtml />
      </div>
    </section>
  );
});
