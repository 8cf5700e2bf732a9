import type { ButtonHTMLAttributes, ReactNode, Ref } from 'react';
import { classNames } from '../class-names';
import { Spinner } from '../spinner';
import styles from './button.module.css';

export interface ButtonProps extends ButtonHTMLAttributes<HTMLButtonElement> {
  /** `primary` is the one next step of a screen, `danger` only what deletes, `link` a text action. */
  kind?: 'plain' | 'primary' | 'danger' | 'link';
  /** `large` in dialogs and forms. */
  size?: 'small' | 'medium' | 'large';
  icon?: ReactNode;
  /** Takes no further click while its action runs. */
  busy?: boolean;
  ref?: Ref<HTMLButtonElement>;
}

export function Button({ kind = 'plain', size = 'medium', icon, busy = false, className, disabled, children, ...rest }: ButtonProps) {
  return (
    <button
      type="button"
      {...rest}
      disabled={disabled || busy}
      aria-busy={busy || undefined}
      className={classNames(styles.button, styles[kind], styles[size], className)}
    >
      {busy ? <Spinner size="small" /> : icon}
      {children}
    </button>
  );
}
