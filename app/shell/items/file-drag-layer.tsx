import { useDragLayer } from 'react-dnd';
import { FILES_TYPE, type FileDragPayload } from './file-drag';
import { FileKindIcon } from './file-kind-icon';
import styles from './file-row.module.css';

/** The first items of a drag, one behind the other, under the pointer. */
export function FileDragLayer() {
  const { files, position } = useDragLayer((monitor) => ({
    files: monitor.getItemType() === FILES_TYPE ? (monitor.getItem() as FileDragPayload).files : [],
    position: monitor.getClientOffset(),
  }));
  if (files.length === 0) return null;
  const place = position ? { transform: `translate(${position.x}px, ${position.y}px)` } : { visibility: 'hidden' as const };
  return (
    <div className={styles.preview} style={place}>
      {files.slice(0, 3).map((file, index) => (
        <div key={file.key} className={styles.row} style={{ top: 40 * index, opacity: 1 / (5 * index + 1) }}>
          <FileKindIcon item={file} />
          <span className={styles.name}>{file.title}</span>
        </div>
      ))}
    </div>
  );
}
