import type { ComponentProps } from 'react';
import { classNames } from '../class-names';
import styles from './input.module.css';

/** A field for more than one line. */
export const TextArea = ({ className, ...rest }: ComponentProps<'textarea'>) => (
  <textarea {...rest} className={classNames(styles.area, className)} />
);
