import { Modal } from 'antd';
import { X } from 'lucide-react';
import type { DragEvent, ReactNode } from 'react';
import { classNames } from '../class-names';
import styles from './dialog.module.css';

export interface DialogProps {
  open: boolean;
  /** Called for Escape, the mask and the close button. */
  onClose: () => void;
  title?: ReactNode;
  /** Without it the question can only be answered by its own buttons, or dismissed with Escape. */
  closable?: boolean;
  width?: number;
  /** Keep what is inside when the dialog closes; otherwise every opening starts fresh. */
  keepMounted?: boolean;
  afterClose?: () => void;
  className?: string;
  children?: ReactNode;
}

// A file dropped on a dialog must not reach the page behind it, which would upload it.
const keepHere = (event: DragEvent) => {
  event.preventDefault();
  event.stopPropagation();
};

export function Dialog({ open, onClose, title, closable = true, width = 440, keepMounted, afterClose, className, children }: DialogProps) {
  return (
    <Modal
      open={open}
      onCancel={onClose}
      title={title}
      width={width}
      footer={null}
      centered
      destroyOnHidden={!keepMounted}
      afterClose={afterClose}
      closable={closable && { closeIcon: <X aria-hidden="true" /> }}
      className={classNames(styles.dialog, className)}
      modalRender={(box) => (
        // biome-ignore lint/a11y/noStaticElementInteractions: it only stops drags from travelling on.
        <div onDragEnter={keepHere} onDragOver={keepHere} onDragLeave={keepHere} onDrop={keepHere}>
          {box}
        </div>
      )}
    >
      {children}
    </Modal>
  );
}

/** The row of buttons at the end of a dialog: the way back first, then the next step, both as wide as each other. */
export const DialogButtons = ({ children }: { children: ReactNode }) => <div className={styles.buttons}>{children}</div>;
