import { Tooltip as KitTooltip } from 'antd';
import type { ReactElement, ReactNode } from 'react';
import { useDevice } from './device';

export type Placement =
  | 'top'
  | 'topLeft'
  | 'topRight'
  | 'bottom'
  | 'bottomLeft'
  | 'bottomRight'
  | 'left'
  | 'leftTop'
  | 'leftBottom'
  | 'right'
  | 'rightTop'
  | 'rightBottom';

interface Props {
  title: ReactNode;
  placement?: Placement;
  /** Shown or hidden by the caller; without it the pointer and the focus decide. */
  open?: boolean;
  children: ReactElement;
}

/** Exists only on computers with a pointer; elsewhere the element stands alone. */
export function Tooltip({ title, placement = 'bottom', open, children }: Props) {
  const { isPC } = useDevice();
  if (!isPC || !title) return children;
  return (
    <KitTooltip
      title={title}
      placement={placement}
      open={open}
      mouseEnterDelay={0}
      mouseLeaveDelay={0}
      arrow={{ pointAtCenter: true }}
      // Below a button that opens a menu it would lie over the first item and take its click.
      styles={{ root: { pointerEvents: 'none' } }}
    >
      {children}
    </KitTooltip>
  );
}
