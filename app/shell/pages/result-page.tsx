import type { ReactNode } from 'react';
import { useStores } from '../../core/root/context';
import { Link } from '../router';
import styles from './result-page.module.css';

interface Props {
  title: string;
  /** The page itself may be broken: it is loaded afresh. */
  reload?: boolean;
  children: ReactNode;
}

/** A page that has nothing to show but the way back. */
export function ResultPage({ title, reload, children }: Props) {
  const { uiStore } = useStores();
  return (
    <div className={styles.page}>
      <h1>{title}</h1>
      <p>{children}</p>
      <Link href="/" className={styles.back} onOpen={(event) => uiStore.onLinkToMainPageClicked(event, reload)}>
        Back Home
      </Link>
    </div>
  );
}
