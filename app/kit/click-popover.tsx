import { Popover as KitPopover } from 'antd';
import { type ReactElement, type ReactNode, type Ref, useState } from 'react';
import { type Placement, Tooltip } from './tooltip';

export interface ClickPopoverProps {
  content: ReactNode;
  placement?: Placement;
  /** Tooltip of the trigger; it stays away while the popover is open. */
  hoverContent?: ReactNode;
  placementTooltip?: Placement;
  visible: boolean;
  setVisible: (visible: boolean) => void;
  /** Stay open whatever the pointer does, such as while an action of the popover runs. */
  keepVisible?: boolean;
  onVisibleChange?: (visible: boolean) => void;
  children: ReactElement;
  ref?: Ref<HTMLSpanElement>;
}

export function ClickPopover(props: ClickPopoverProps) {
  const { content, placement = 'bottomLeft', hoverContent, placementTooltip, visible, setVisible, keepVisible = false, children } = props;
  const [touched, setTouched] = useState(false);
  const change = (open: boolean) => {
    if (!open) setTouched(false);
    props.onVisibleChange?.(open);
    setVisible(open);
  };
  const open = visible || keepVisible;
  return (
    <Tooltip title={hoverContent} placement={placementTooltip} open={open || touched ? false : undefined}>
      <span ref={props.ref} onTouchStart={() => setTouched(true)} style={{ display: 'inline-flex' }}>
        <KitPopover
          trigger="click"
          open={open}
          onOpenChange={change}
          placement={placement}
          content={content}
          arrow={false}
          destroyOnHidden
          styles={{ container: { padding: 0 } }}
        >
          {children}
        </KitPopover>
      </span>
    </Tooltip>
  );
}
