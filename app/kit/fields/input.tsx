import { type InputHTMLAttributes, type ReactNode, type Ref, useId } from 'react';
import { classNames } from '../class-names';
import styles from './input.module.css';

export interface InputProps extends Omit<InputHTMLAttributes<HTMLInputElement>, 'size'> {
  size?: 'medium' | 'large';
  /** A field that is always there, such as a search above a list, has a lighter frame. */
  quiet?: boolean;
  /** Stands inside the field, before or after what is typed: a magnifying glass, ".docx". */
  before?: ReactNode;
  after?: ReactNode;
  /** What is wrong with the text, shown below the field. */
  error?: ReactNode;
  ref?: Ref<HTMLInputElement>;
}

export function Input({ size = 'medium', quiet, before, after, error, className, ...rest }: InputProps) {
  const errorId = useId();
  return (
    <>
      <span className={classNames(styles.field, styles[size], quiet && styles.quiet, !!error && styles.wrong, className)}>
        {before}
        <input type="text" {...rest} aria-invalid={!!error || undefined} aria-describedby={error ? errorId : undefined} />
        {after}
      </span>
      {error && (
        <p id={errorId} className={styles.error}>
          {error}
        </p>
      )}
    </>
  );
}
