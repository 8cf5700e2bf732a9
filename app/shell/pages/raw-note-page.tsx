import { observer } from 'mobx-react-lite';
import { useEffect } from 'react';
import { useRouteParams } from '../../core/router/router';
import { useStores } from '../../core/use-stores';
import styles from './raw-note-page.module.css';

/** A note's text as it was written. */
const RawNotePage = observer(() => {
  const { uiStore } = useStores();
  const { userName = '', noteName = '' } = useRouteParams();
  useEffect(() => {
    uiStore.onRawPageDidMount(userName, noteName);
  }, [uiStore, userName, noteName]);
  return <pre className={styles.text}>{uiStore.currentData.rawContent}</pre>;
});
export default RawNotePage;
