import { observer } from 'mobx-react-lite';
import { useEffect, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useStores } from '../../core/use-stores';
import { Dialog, Spinner } from '../../kit';
import type { RootStore } from '../../root/root-store';
import styles from './dialogs.module.css';

const SHORTEST_TIME = 1000;

/** What is being done, and to how many items. */
function runningWork({ files, modal, uiStore }: RootStore): { key: string; count: number } {
  const { filesToMove, filesToDelete, lastMove } = modal;
  if (files.isMovingFiles && files.isUndoingMove) return { key: 'busy_indicator.undoing_move', count: lastMove.length };
  if (files.isMovingFiles) return { key: 'busy_indicator.moving_n_files', count: filesToMove.length };
  return { key: 'busy_indicator.deleting_n_files', count: uiStore.isDeletingFiles ? filesToDelete.length : 0 };
}

/** Takes the page while items are moved or deleted, and stays long enough to be read. */
export const BusyIndicator = observer(() => {
  const { key, count } = runningWork(useStores());
  const { t } = useTranslation();
  const [shown, setShown] = useState({ text: '', count: 0 });
  const since = useRef(0);
  const text = count > 0 ? t(key, { count }) : '';
  useEffect(() => {
    if (text) {
      since.current = Date.now();
      setShown({ text, count });
      return;
    }
    const timer = setTimeout(() => setShown((last) => ({ ...last, text: '' })), since.current + SHORTEST_TIME - Date.now());
    return () => clearTimeout(timer);
  }, [text, count]);

  return (
    // A single item is done in a moment: the page doesn't turn dark for that.
    <Dialog open={!!shown.text} closable={false} mask={shown.count > 1} isOver={!text} width={280} onClose={() => {}}>
      <p className={styles.busy} role="status">
        {shown.text}
        <Spinner size="large" />
      </p>
    </Dialog>
  );
});
