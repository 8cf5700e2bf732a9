import { X } from 'lucide-react';
import type { ReactNode } from 'react';
import { IconButton } from '../buttons/icon-button';
import { classNames } from '../class-names';
import { PanelResizer, type PanelResizerProps } from './panel-resizer';
import styles from './side-panel.module.css';

interface Props {
  icon: ReactNode;
  title: string;
  onClose?: () => void;
  /** In px; without it the panel is as wide as its place. */
  width?: number;
  resize?: Omit<PanelResizerProps, 'isLeftSide'>;
  className?: string;
  children: ReactNode;
}

/** Stands at the right of a document. */
export const SidePanel = ({ icon, title, onClose, width, resize, className, children }: Props) => (
  <aside className={classNames(styles.panel, className)} style={{ width: width ?? '100%' }} aria-label={title}>
    {resize && <PanelResizer {...resize} isLeftSide />}
    <header className={styles.header}>
      {icon}
      <h2>{title}</h2>
      {onClose && <IconButton icon={<X size={24} />} label="Close" tooltip={false} onClick={onClose} />}
    </header>
    {children}
  </aside>
);
