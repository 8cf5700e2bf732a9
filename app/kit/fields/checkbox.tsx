import { Checkbox as KitCheckbox } from 'antd';
import type { ReactNode } from 'react';

interface Props {
  checked: boolean;
  onChange: (checked: boolean) => void;
  disabled?: boolean;
  /** Some of what the box stands for is chosen, but not all. */
  partly?: boolean;
  label?: string;
  children?: ReactNode;
}

export const Checkbox = ({ checked, onChange, disabled, partly, label, children }: Props) => (
  <KitCheckbox checked={checked} onChange={(e) => onChange(e.target.checked)} disabled={disabled} indeterminate={partly} aria-label={label}>
    {children}
  </KitCheckbox>
);
