import { observer } from 'mobx-react-lite';
import { useEffect, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useStores } from '../../core/use-stores';
import { Dialog, Spinner } from '../../kit';
import styles from './dialogs.module.css';

const SHORTEST_TIME = 1000;

/** Covers the page while items are moved or deleted, and long enough to be read. */
export const BusyIndicator = observer(() => {
  const { files, modal, uiStore } = useStores();
  const { t } = useTranslation();
  const [shown, setShown] = useState('');

  let message = '';
  if (files.isMovingFiles && modal.filesToMove.length > 0)
    message = files.isUndoingMove
      ? t('busy_indicator.undoing_move')
      : t('busy_indicator.moving_n_files', { count: modal.filesToMove.length });
  else if (uiStore.isDeletingFiles && modal.filesToDelete.length > 0)
    message = t('busy_indicator.deleting_n_files', { count: modal.filesToDelete.length });

  useEffect(() => {
    if (!message) return;
    setShown(message);
    const since = Date.now();
    return () => {
      setTimeout(() => setShown((now) => (now === message ? '' : now)), Math.max(SHORTEST_TIME - (Date.now() - since), 0));
    };
  }, [message]);

  return (
    <Dialog open={!!shown} closable={false} width={280} onClose={() => {}}>
      <p className={styles.busy} role="status">
        {shown}
        <Spinner size="large" />
      </p>
    </Dialog>
  );
});
