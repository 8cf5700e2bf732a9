import { Select as KitSelect } from 'antd';
import { ChevronDown } from 'lucide-react';
import type { ReactNode } from 'react';

interface Props<T extends string | number> {
  value: T | undefined;
  options: { value: T; label: ReactNode; disabled?: boolean }[];
  onChange: (value: T) => void;
  label?: string;
  placeholder?: string;
  disabled?: boolean;
  size?: 'small' | 'medium' | 'large';
  className?: string;
}

export const Select = <T extends string | number>({ label, size = 'medium', ...rest }: Props<T>) => (
  <KitSelect<T> {...rest} size={size} aria-label={label} popupMatchSelectWidth={false} suffix={<ChevronDown size={16} />} />
);
