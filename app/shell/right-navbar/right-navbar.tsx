import type { ReactNode } from 'react';
import styles from './right-navbar.module.css';

/** The narrow column at the right edge of the document screens. */
export const RightNavbar = ({ children }: { children?: ReactNode }) => <aside className={styles.column}>{children}</aside>;
