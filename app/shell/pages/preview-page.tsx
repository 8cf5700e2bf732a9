import { observer } from 'mobx-react-lite';
import { useEffect } from 'react';
import { DocumentTitle } from '../../core/router/document-title';
import { useRouteParams } from '../../core/router/router';
import { useStores } from '../../core/use-stores';
import styles from '../../editor/preview/components/preview.module.css';
import { PreviewContainer } from '../../editor/preview/components/preview-container';
import { PreviewToc } from '../../editor/preview/components/preview-toc';
import { elementIds } from '../../editor/preview/elements';
import { classNames, focusToRead } from '../../kit';

/** A note to read, without its editor. */
export const PreviewPage = observer(() => {
  const { uiStore, loaders, preview } = useStores();
  const { userName = '', noteName = '' } = useRouteParams();
  useEffect(() => {
    uiStore.onPreviewPageDidMount(userName, noteName);
    return () => uiStore.onPreviewPageWillUnmount();
  }, [uiStore, userName, noteName]);
  useEffect(() => uiStore.onPreviewPageMounted(), [uiStore]);

  const { currentFile, currentData } = uiStore;
  const isShown = !loaders.isLoading && currentData.isPreviewNote;
  // biome-ignore lint/correctness/useExhaustiveDependencies: another note is read from its beginning.
  useEffect(() => {
    if (isShown) focusToRead(document.getElementById(elementIds.preview));
  }, [isShown, noteName]);
  if (!isShown) return null;
  return (
    <div className={classNames('previewPage', styles.page)}>
      {currentFile && <DocumentTitle title={`Previewing ${currentFile.title} - Kivo Web`} />}
      <div className={classNames('previewPage_layout', preview.tocOpen && 'row', styles.layout)}>
        <PreviewToc />
        <PreviewContainer />
      </div>
    </div>
  );
});
