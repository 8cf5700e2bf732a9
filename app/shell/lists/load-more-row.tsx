import { useEffect, useReducer, useRef } from 'react';
import { Spinner } from '../../kit';
import styles from './lists.module.css';

export interface MoreRows {
  isLoading: boolean;
  /** Fetches the next page. Rejects when that failed. */
  load: () => Promise<unknown>;
}

const LONGEST_PAUSE = 60_000;

/** The last row of a list that the server hands out in pages: while it is in sight, the next page comes. */
export function LoadMoreRow({ isLoading, load }: MoreRows) {
  const row = useRef<HTMLDivElement>(null);
  const state = useRef({ isAsking: false, failures: 0 });
  const [turn, nextTurn] = useReducer((count: number) => count + 1, 0);

  // biome-ignore lint/correctness/useExhaustiveDependencies: looks again with each turn.
  useEffect(() => {
    if (isLoading || state.current.isAsking || !row.current) return;
    const ask = async () => {
      sight.disconnect();
      const own = state.current;
      own.isAsking = true;
      try {
        await load();
        own.failures = 0;
      } catch (error) {
        console.error('Failed to fetch folder data:', error);
        own.failures++;
      }
      // A server in trouble must not be asked hundreds of times a second.
      const pause = own.failures && Math.min(1000 * 2 ** (own.failures - 1), LONGEST_PAUSE);
      setTimeout(() => {
        own.isAsking = false;
        nextTurn();
      }, pause);
    };
    const sight = new IntersectionObserver((seen) => seen.some(({ isIntersecting }) => isIntersecting) && ask());
    sight.observe(row.current);
    return () => sight.disconnect();
  }, [isLoading, load, turn]);

  return (
    <div ref={row} className={styles.more}>
      {/* Also between two attempts: a search that has found nothing yet would look as if it had ended. */}
      <Spinner />
    </div>
  );
}
