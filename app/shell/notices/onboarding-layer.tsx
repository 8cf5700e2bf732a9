import { X } from 'lucide-react';
import { observer } from 'mobx-react-lite';
import { useStores } from '../../core/use-stores';
import { IconButton } from '../../kit';
import styles from './notices.module.css';

/** Tells the users of the desktop application once where its earlier window has gone. */
export const OnboardingLayer = observer(() => {
  const { settings, uiStore } = useStores();
  if (settings.isOnboardingClosed || uiStore.screen.isSmallScreen) return null;
  return (
    <aside className={styles.onboarding}>
      <IconButton icon={<X size={16} />} size="small" label="Close" onClick={uiStore.onCloseOnboarding} />
      <b>Our classic widget is here</b>
      <p>
        We present you our new STEM note app, however you
        <br />
        can still use the classic widget.
      </p>
    </aside>
  );
});
