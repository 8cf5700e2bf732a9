import type { ReactNode } from 'react';
import styles from './navbar.module.css';

export const NavbarShell = ({ showLoadingBar, children }: { showLoadingBar?: boolean; children: ReactNode }) => (
  <header className={styles.bar}>
    {showLoadingBar && <div className={styles.loading} role="progressbar" aria-label="Loading" />}
    {children}
  </header>
);

/** The tools at the right end of the bar. */
export const NavbarTools = ({ disabled = false, children }: { disabled?: boolean; children: ReactNode }) => (
  <div className={styles.tools} inert={disabled}>
    {children}
  </div>
);
export const NavbarDivider = () => <hr className={styles.divider} />;
