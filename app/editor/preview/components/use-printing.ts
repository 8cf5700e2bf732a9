import { useEffect } from 'react';
import { useStores } from '../../../core/use-stores';
import { elementIds } from '../elements';
import styles from './document.module.css';
import 'markdown/paper.css';
import './print.css';

/** While the page is printed it holds the whole document in the light theme, also where only the editor is shown. */
export function usePrinting(): void {
  const { preview } = useStores();
  useEffect(() => {
    let restore = () => {};
    const onBeforePrint = () => {
      restore();
      const { dataset } = document.documentElement;
      const { theme } = dataset;
      const stage = document.createElement('div');
      preview.showAll(() => {
        stage.id = elementIds.content;
        stage.className = styles.document;
        document.getElementById(elementIds.preview)?.append(stage);
        return stage;
      });
      dataset.theme = 'light';
      restore = () => {
        dataset.theme = theme;
        if (stage.isConnected) preview.detach();
        stage.remove();
        restore = () => {};
      };
    };
    const onAfterPrint = () => restore();
    window.addEventListener('beforeprint', onBeforePrint);
    window.addEventListener('afterprint', onAfterPrint);
    return () => {
      restore();
      window.removeEventListener('beforeprint', onBeforePrint);
      window.removeEventListener('afterprint', onAfterPrint);
    };
  }, [preview]);
}
