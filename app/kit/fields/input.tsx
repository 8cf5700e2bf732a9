import { type InputHTMLAttributes, type ReactNode, type Ref, useId } from 'react';
import { classNames } from '../class-names';
import styles from './input.module.css';

export interface InputProps extends Omit<InputHTMLAttributes<HTMLInputElement>, 'size'> {
  size?: 'medium' | 'large';
  /** Stands inside the field, before or after what is typed: a magnifying glass, ".docx". */
  before?: ReactNode;
  after?: ReactNode;
  /** What is wrong with the text, shown below the field. */
  error?: ReactNode;
  ref?: Ref<HTMLInputElement>;
}

export function Input({ size = 'medium', before, after, error, className, ...rest }: InputProps) {
  const errorId = useId();
  return (
    <>
      <span className={classNames(styles.field, styles[size], !!error && styles.wrong, className)}>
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
