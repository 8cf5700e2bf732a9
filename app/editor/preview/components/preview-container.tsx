import { observer } from 'mobx-react-lite';
import { createContext, type RefObject, useEffect, useLayoutEffect, useRef } from 'react';
import { useStores } from '../../../core/use-stores';
import { PreviewWrapper } from './preview-wrapper';
import { useOnChange } from './use-on-change';

/** The elements by which the page column is measured. */
export const PreviewRefsContext = createContext<{
  refContainerRuller?: RefObject<HTMLDivElement | null>;
  refPreviewRight?: RefObject<HTMLDivElement | null>;
}>({});

/** The pane with the rendered document, beside the editor or alone on its page. */
export const PreviewContainer = observer(() => {
  const { uiStore, preview } = useStores();
  const { screenWidth, sidebarTabsClosed, sidebarWidth, docEditorLayout, docEditorWidth } = uiStore.screen;
  const refContainerRuller = useRef<HTMLDivElement>(null);
  const refPreviewRight = useRef<HTMLDivElement>(null);

  useLayoutEffect(() => uiStore.onPreviewContainerDidMount(), [uiStore]);
  useEffect(() => {
    uiStore.onPreviewContainerDidMountAndRendered();
    return () => uiStore.onPreviewContainerWillUnmount();
  }, [uiStore]);
  const { isLoadMathEngineStyle, isPreviewVisible, tocOpen } = preview;
  const column = [isPreviewVisible, tocOpen, isLoadMathEngineStyle];
  const layout = [screenWidth, sidebarTabsClosed, sidebarWidth, docEditorLayout, docEditorWidth, ...column];
  useOnChange(() => preview.updateDefaultPadding(refContainerRuller, refPreviewRight), [preview, ...layout]);

  return (
    <PreviewRefsContext value={{ refContainerRuller, refPreviewRight }}>
      <PreviewWrapper />
    </PreviewRefsContext>
  );
});
