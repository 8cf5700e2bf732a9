import { translateVariableKey } from 'locales';
import { History, X } from 'lucide-react';
import { useEffect, useRef } from 'react';
import { useTranslation } from 'react-i18next';
import { classNames, IconButton } from '../../kit';
import type { SearchHistoryEntry } from './history';
import { enabledTypes, SearchResultTypeTitles, searchResultTypes } from './kinds';
import styles from './search-bar.module.css';

interface Props {
  id: string;
  entries: SearchHistoryEntry[];
  active: number;
  onChoose: (entry: SearchHistoryEntry) => void;
  onDelete: (entry: SearchHistoryEntry) => void;
}

/** Old queries with the files in which they searched. The keyboard reaches the buttons that delete them by the Tab key. */
export function OldSearches({ id, entries, active, onChoose, onDelete }: Props) {
  const { t } = useTranslation();
  const list = useRef<HTMLDivElement>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the row that is active changes with the number.
  useEffect(() => {
    list.current?.querySelector('[aria-selected="true"]')?.scrollIntoView({ block: 'nearest' });
  }, [active]);

  return (
    // biome-ignore lint/a11y/useSemanticElements: a list of choices below a field is no table.
    <div ref={list} id={id} role="grid" tabIndex={-1} aria-label={t('recent')} className={styles.list}>
      {entries.map((entry, index) => {
        const { query, filters } = entry.request;
        const types = enabledTypes(filters);
        const sources = types.length === searchResultTypes.length ? ['all_files'] : types.map((type) => SearchResultTypeTitles[type]);
        return (
          // biome-ignore lint/a11y/useSemanticElements lint/a11y/useFocusableInteractive: the field keeps the focus and names the active row.
          <div
            key={entry.search_id}
            id={id + index}
            role="row"
            aria-selected={index === active}
            className={classNames(styles.option, index === active && styles.active)}
          >
            {/* biome-ignore lint/a11y/useSemanticElements lint/a11y/useFocusableInteractive lint/a11y/useKeyWithClickEvents: as above, the Enter key of the field chooses it. */}
            <div
              role="gridcell"
              className={styles.query}
              // The field must not lose the focus before the click has chosen something.
              onMouseDown={(event) => event.preventDefault()}
              onClick={() => onChoose(entry)}
            >
              <History size={16} aria-hidden="true" />
              <span className={styles.text}>{query}</span>
              {sources.map((source) => (
                <span key={source} className={styles.tag}>
                  {translateVariableKey(source)}
                </span>
              ))}
            </div>
            {/* biome-ignore lint/a11y/useSemanticElements lint/a11y/useFocusableInteractive: as above. */}
            <div role="gridcell">
              <IconButton
                icon={<X size={16} />}
                size="small"
                label={`${t('delete')}: ${query}`}
                tooltip={t('delete')}
                onClick={() => onDelete(entry)}
              />
            </div>
          </div>
        );
      })}
    </div>
  );
}
