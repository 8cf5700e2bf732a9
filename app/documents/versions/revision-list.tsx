import { Check } from 'lucide-react';
import { type ReactNode, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { classNames } from '../../kit';
import { revisionTime } from './revision-dates';
import styles from './revision-list.module.css';

interface RevisionListItemProps {
  date: Date;
  name: string;
  isCurrentVersion: boolean;
  selected: boolean;
  onClick: () => void;
  /** Shown while the row is selected or under the pointer. */
  moreAcionsButton?: ReactNode;
  selectedStyle: 'highlight' | 'checkmark';
  children?: ReactNode;
}

export function RevisionListItem(props: RevisionListItemProps) {
  const { date, name, isCurrentVersion, selected, onClick, moreAcionsButton, selectedStyle, children } = props;
  const [isPointedAt, setPointedAt] = useState(false);
  const isInUse = selected && selectedStyle === 'highlight';
  const isHighlighted = isPointedAt || isInUse;
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the button inside does the same for keys; the row is its larger target.
    <div
      className={classNames(
        styles.row,
        isHighlighted && 'bg-button-semitransparent',
        isHighlighted && styles.highlighted,
        isInUse && `index-mark ${styles.inUse}`,
      )}
      onMouseEnter={() => setPointedAt(true)}
      onMouseLeave={() => setPointedAt(false)}
    >
      <button type="button" className={styles.choice} aria-current={selected} onClick={onClick}>
        <span className={styles.name}>{name || revisionTime(date)}</span>
        {isCurrentVersion && <CurrentVersion />}
        {name && <span>{revisionTime(date)}</span>}
        {children}
      </button>
      {(selected || isPointedAt) && moreAcionsButton}
      {selected && selectedStyle === 'checkmark' && <Check size={20} className={styles.check} aria-hidden="true" />}
    </div>
  );
}

/** A component of its own: else each of thousands of rows would ask for the texts. */
const CurrentVersion = () => <em>{useTranslation().t('current_version')}</em>;

export const RevisionDayGroup = ({ heading, children }: { heading: string; children: ReactNode }) => (
  <section>
    <h3 className={styles.day}>{heading}</h3>
    {children}
  </section>
);

export const RevisionAuthor = ({ color, name }: { color: string; name: string }) => (
  <span className={styles.author}>
    <i className={styles.dot} style={{ background: color }} />
    {name}
  </span>
);
