import { LoaderCircle } from 'lucide-react';
import { classNames } from './class-names';
import styles from './spinner.module.css';

const sizes = { small: 16, medium: 20, large: 32 };

export const Spinner = ({ size = 'medium', className }: { size?: keyof typeof sizes; className?: string }) => (
  <LoaderCircle size={sizes[size]} className={classNames(styles.spinner, className)} aria-hidden="true" />
);

/** Fills its place while something loads whose shape isn't known. */
export const LoadingAnimation = () => (
  <div className={styles.loading}>
    <Spinner size="large" />
  </div>
);
