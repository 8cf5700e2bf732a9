import { observer } from 'mobx-react-lite';
import { useStores } from '../../core/use-stores';
import styles from './navbar.module.css';

/** Without the connection that tells what others do, the list of kivos may lack some. */
export const KivoEmitterWarning = observer(() => {
  const { kivos } = useStores();
  if (!kivos.showEmitterWarning) return null;
  return (
    <p className={styles.emitterWarning}>
      Emitter is offline.{' '}
      <button type="button" onClick={() => void kivos.updateKivos().catch(() => {})}>
        Click
      </button>{' '}
      to update kivos.
    </p>
  );
});
