import type { ButtonHTMLAttributes, ReactNode, Ref } from 'react';
import { classNames } from '../class-names';
import { type Placement, Tooltip } from '../tooltip';
import styles from './icon-button.module.css';

export interface IconButtonProps extends Omit<ButtonHTMLAttributes<HTMLButtonElement>, 'children'> {
  icon: ReactNode;
  /** What the button does: read aloud, and shown as its tooltip unless `tooltip` says otherwise. */
  label: string;
  tooltip?: ReactNode;
  tooltipPlacement?: Placement;
  size?: 'small' | 'medium' | 'large';
  /** A tool that stays in use, such as the chosen layout. */
  pressed?: boolean;
  ref?: Ref<HTMLButtonElement>;
}

export function IconButton({
  icon,
  label,
  tooltip = label,
  tooltipPlacement,
  size = 'medium',
  pressed,
  className,
  ...rest
}: IconButtonProps) {
  return (
    <Tooltip title={tooltip} placement={tooltipPlacement}>
      <button
        type="button"
        aria-label={label}
        aria-pressed={pressed}
        {...rest}
        className={classNames(styles.button, styles[size], className)}
      >
        {icon}
      </button>
    </Tooltip>
  );
}
