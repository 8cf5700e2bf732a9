import { Popover as KitPopover } from 'antd';
import {
  cloneElement,
  type KeyboardEvent,
  type ReactElement,
  type ReactNode,
  type Ref,
  type RefObject,
  useEffect,
  useRef,
  useState,
} from 'react';
import { useFocusReturn } from './focus';
import { useLayer } from './layers';
import { type Placement, Tooltip, TooltipsAway } from './tooltip';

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
  children: ReactElement<{ 'aria-expanded'?: boolean }>;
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
  const box = useRef<HTMLDivElement>(null);
  useFocusReturn(open, box);
  useLayer(open);
  return (
    <TooltipsAway value={open || touched}>
      <Tooltip title={hoverContent} placement={placementTooltip}>
        <span ref={props.ref} onTouchStart={() => setTouched(true)} style={{ display: 'inline-flex' }}>
          <KitPopover
            trigger="click"
            open={open}
            onOpenChange={change}
            placement={placement}
            content={
              <TooltipsAway value={false}>
                <Content box={box} onEscape={() => change(false)}>
                  {content}
                </Content>
              </TooltipsAway>
            }
            arrow={false}
            destroyOnHidden
            styles={{ container: { padding: 0 } }}
          >
            {cloneElement(children, { 'aria-expanded': open })}
          </KitPopover>
        </span>
      </Tooltip>
    </TooltipsAway>
  );
}

interface ContentProps {
  box: RefObject<HTMLDivElement | null>;
  onEscape: () => void;
  children: ReactNode;
}

/** Takes the focus, for it stands at the end of the page, where the Tab key would find it last. */
function Content({ box, onEscape, children }: ContentProps) {
  useEffect(() => {
    if (!box.current?.contains(document.activeElement)) box.current?.querySelector<HTMLElement>('input, button')?.focus();
  }, [box]);
  const onKeyDown = (event: KeyboardEvent) => {
    if (event.key === 'Escape') onEscape();
  };
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the key comes from what is inside.
    <div ref={box} onKeyDown={onKeyDown}>
      {children}
    </div>
  );
}
