import { observer } from 'mobx-react-lite';
import { useEffect } from 'react';
import { useStores } from '../../../core/root/context';
import { classNames } from '../../../kit';
import { DocumentTitle } from '../../../shell/document-title';
import { useRouteParams } from '../../../shell/router';
import styles from './preview.module.css';
import { PreviewContainer } from './preview-container';
import { PreviewToc } from './preview-toc';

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
