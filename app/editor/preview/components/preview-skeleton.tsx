import { classNames } from '../../../kit';
import styles from './preview.module.css';

/** Bars in the shape of a document: a heading, three lines, a figure. */
export const PreviewSkeleton = () => (
  <div className={classNames('skeleton-preview', styles.skeleton)} aria-busy="true">
    {['heading', 'line', 'line', 'short', 'figure'].map((shape, index) => (
      // biome-ignore lint/suspicious/noArrayIndexKey: the bars never change.
      <div key={index} className={classNames(styles.bar, styles[shape])} />
    ))}
  </div>
);
