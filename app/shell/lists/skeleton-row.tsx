import styles from '../items/file-row.module.css';

/** A grey bar in the shape of the row that comes. */
export const SkeletonRow = ({ index }: { index: number }) => (
  <div className={styles.bones} aria-hidden="true">
    <span className={styles.bone} />
    <span className={styles.bone} style={{ width: `${46 + ((index * 37) % 40)}%` }} />
  </div>
);
