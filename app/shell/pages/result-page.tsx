import { type ReactNode, useEffect } from 'react';
import { Link } from '../../core/router/router';
import { useStores } from '../../core/use-stores';
import styles from './result-page.module.css';

interface Props {
  title: string;
  /** Where one goes from here. */
  way?: ReactNode;
  children: ReactNode;
}

/** A page that has nothing to show but the way on. */
export function ResultPage({ title, way = <BackHome />, children }: Props) {
  const { loaders } = useStores();
  // What was loading won't come any more.
  useEffect(() => loaders.hideMainLoading(), [loaders]);
  return (
    <div className={styles.page}>
      <h1>{title}</h1>
      <p>{children}</p>
      {way}
    </div>
  );
}

/** With `reload` when the page itself may be broken. */
export function BackHome({ reload }: { reload?: boolean }) {
  const { uiStore } = useStores();
  return (
    <Link href="/" className={styles.back} onOpen={(event) => uiStore.onLinkToMainPageClicked(event, reload)}>
      Back Home
    </Link>
  );
}
