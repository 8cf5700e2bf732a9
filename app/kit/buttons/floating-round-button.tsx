import type { ButtonHTMLAttributes } from 'react';
import { classNames } from '../class-names';
import styles from './floating-round-button.module.css';

/** The one action that stays under the thumb. Give it an `aria-label`. */
export const FloatingRoundButton = ({ className, ...rest }: ButtonHTMLAttributes<HTMLButtonElement>) => (
  <button type="button" {...rest} className={classNames(styles.button, className)} />
);
