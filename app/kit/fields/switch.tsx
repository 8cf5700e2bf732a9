import { Switch as KitSwitch } from 'antd';

interface Props {
  checked: boolean;
  onChange: (checked: boolean) => void;
  label?: string;
  disabled?: boolean;
  busy?: boolean;
  id?: string;
}

export const Switch = ({ checked, onChange, label, disabled, busy, id }: Props) => (
  <KitSwitch id={id} checked={checked} onChange={onChange} aria-label={label} disabled={disabled} loading={busy} />
);
