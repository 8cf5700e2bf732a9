import { classNames } from '../../kit';
import styles from './skeleton.module.css';

const widths = [40, 0, 90, 85, 60, 0, 95, 80, 88, 30];

/** Bars in the shape of a text: its title and two paragraphs. */
export const EditorSkeleton = () => (
  <div className={classNames('skeleton-editor', styles.skeleton)} aria-busy="true">
    {widths.map((width, index) => (
      // biome-ignore lint/suspicious/noArrayIndexKey: the bars never change.
      <div key={index} className={classNames(width > 0 && styles.bar)} style={{ width: `${width}%` }} />
    ))}
  </div>
);
