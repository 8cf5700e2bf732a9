import { Upload } from 'lucide-react';
import type { DragEvent } from 'react';
import { Button, classNames } from '../../kit';
import styles from './lists.module.css';

interface Props {
  /** The other way to bring a file: the button asks for one. */
  onUpload: () => void;
  isDragOver?: boolean;
  /** The extensions that are taken, with their dots. */
  accept?: string[];
  onDragEnter?: () => void;
  onDragLeave?: () => void;
}

const listed = new Intl.ListFormat('en-GB', { type: 'conjunction' });

/** In place of an empty list: where the first file can be dropped. The drop itself is the page's matter. */
export function DropIndicator({ onUpload, isDragOver = false, accept = [], onDragEnter, onDragLeave }: Props) {
  const enter = (event: DragEvent) => {
    event.preventDefault();
    if (!isDragOver) onDragEnter?.();
  };
  const leave = (event: DragEvent) => {
    event.preventDefault();
    if (!event.currentTarget.contains(event.relatedTarget as Node | null)) onDragLeave?.();
  };
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: its button does the same.
    <div className={classNames(styles.drop, isDragOver && styles.over)} onDragEnter={enter} onDragLeave={leave}>
      <Upload size={24} aria-hidden="true" />
      <p>
        Drop a file here or{' '}
        <Button kind="link" onClick={onUpload}>
          upload
        </Button>{' '}
        from your computer
      </p>
      {accept.length > 0 && <small>Support {listed.format(accept)}</small>}
    </div>
  );
}
