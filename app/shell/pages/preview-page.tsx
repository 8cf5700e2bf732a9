import { observer } from 'mobx-react-lite';
import { useEffect } from 'react';
import { DocumentTitle } from '../../core/router/document-title';
import { useRouteParams } from '../../core/router/router';
import { useStores } from '../../core/use-stores';
import styles from '../../editor/preview/components/preview.module.css';
import { PreviewContainer } from '../../editor/preview/components/preview-container';
import { PreviewToc } from '../../editor/preview/components/preview-toc';
import { classNames } from '../../kit';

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
  if (loaders.isLoading || !currentData.isPreviewNote) return null;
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
