import { observer } from 'mobx-react-lite';
import { useEffect, useRef } from 'react';
import { useRouteParams } from '../../core/router/router';
import { useStores } from '../../core/use-stores';
import { focusToRead } from '../../kit';
import styles from './raw-note-page.module.css';

/** A note's text as it was written. */
const RawNotePage = observer(() => {
  const { uiStore } = useStores();
  const { userName = '', noteName = '' } = useRouteParams();
  useEffect(() => {
    uiStore.onRawPageDidMount(userName, noteName);
  }, [uiStore, userName, noteName]);
  const text = useRef<HTMLElement>(null);
  useEffect(() => focusToRead(text.current), []);
  return (
    // biome-ignore lint/a11y/noNoninteractiveTabindex: the arrow keys scroll what has the focus.
    <section ref={text} className={styles.text} aria-label="Source" tabIndex={0}>
      {uiStore.currentData.rawContent}
    </section>
  );
});
export default RawNotePage;
