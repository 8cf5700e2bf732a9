import { Slider as KitSlider } from 'antd';

interface Props {
  value: number;
  min: number;
  max: number;
  onChange: (value: number) => void;
  label: string;
}

const noTooltip = { open: false };

export const Slider = ({ label, ...rest }: Props) => <KitSlider {...rest} tooltip={noTooltip} ariaLabelForHandle={label} />;
