import { ROW_HEIGHT } from '../lists/row-heights';
import { SkeletonRow } from '../lists/skeleton-row';
import styles from './sidebar.module.css';

/** The sidebar before its lists are there: the rows stand where those of the lists will. */
export const SidebarSkeleton = () => (
  <div className={styles.skeleton}>
    {Array.from({ length: 12 }, (_, index) => (
      // biome-ignore lint/suspicious/noArrayIndexKey: they are all alike.
      <div key={index} style={{ height: ROW_HEIGHT }}>
        <SkeletonRow index={index} />
      </div>
    ))}
  </div>
);
