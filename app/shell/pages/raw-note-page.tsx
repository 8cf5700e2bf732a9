import { observer } from 'mobx-react-lite';
import { useEffect } from 'react';
import { useStores } from '../../core/root/context';
import { useRouteParams } from '../router';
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
