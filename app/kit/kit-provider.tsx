import { ConfigProvider } from 'antd';
import { LucideProvider } from 'lucide-react';
import { type ReactNode, useMemo } from 'react';
import './theme/fonts';
import './theme/tokens.css';
import './theme/base.css';
import './theme/forced-colors.css';
import { DeviceContext } from './device';
import { ConfirmHost } from './dialog/confirm';
import { useFocusTrail, useKeysOfFocused } from './focus';
import { useHasKeyboard } from './has-keyboard';
import { NoticesHost } from './notices/notices';
import { useKitTheme } from './theme/use-kit-theme';

interface Props {
  isPC: boolean;
  isSmallScreen: boolean;
  children: ReactNode;
}

/** Stands once round the whole application: colours, icons, and the places where questions and notices appear. */
export function KitProvider({ isPC, isSmallScreen, children }: Props) {
  const theme = useKitTheme();
  useFocusTrail(useHasKeyboard(isPC));
  useKeysOfFocused();
  const device = useMemo(() => ({ isPC, isSmallScreen }), [isPC, isSmallScreen]);
  return (
    <DeviceContext value={device}>
      <LucideProvider size={20} strokeWidth={1.5} absoluteStrokeWidth>
        <ConfigProvider theme={theme} wave={{ disabled: true }}>
          {children}
          <ConfirmHost />
          <NoticesHost />
        </ConfigProvider>
      </LucideProvider>
    </DeviceContext>
  );
}
