import { Popover as KitPopover } from 'antd';
import {
  cloneElement,
  type KeyboardEvent,
  type MouseEventHandler,
  type ReactElement,
  type ReactNode,
  type RefObject,
  useEffect,
  useLayoutEffect,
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
  children: ReactElement<{ 'aria-expanded'?: boolean; onClick?: MouseEventHandler }>;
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

  // Made when it first opens: a list has one for each row, and each costs more than its row.
  const [isMade, setIsMade] = useState(open);
  if (open && !isMade) setIsMade(true);
  const place = useRef<HTMLSpanElement>(null);
  useLayoutEffect(() => {
    // The trigger is made anew then, and the focus, which it had, is to come back to it.
    if (isMade && document.activeElement === document.body) place.current?.querySelector('button')?.focus({ preventScroll: true });
  }, [isMade]);
  const openFirst: MouseEventHandler = (event) => {
    children.props.onClick?.(event);
    change(true);
  };
  useLayer(open);
  return (
    <TooltipsAway value={open || touched}>
      <Tooltip title={hoverContent} placement={placementTooltip}>
        <span ref={place} onTouchStart={() => setTouched(true)} style={{ display: 'inline-flex' }}>
          {isMade ? (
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
          ) : (
            cloneElement(children, { 'aria-expanded': false, onClick: openFirst })
          )}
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
