import { translateVariableKey } from 'locales';
import { observer } from 'mobx-react-lite';
import { useTranslation } from 'react-i18next';
import { useStores } from '../../core/use-stores';
import { SearchResultTypeTitles, searchResultTypes } from './kinds';
import styles from './source-filter.module.css';

/** Limits the search to one kind of files. */
export const SearchSourceFilter = observer(() => {
  const { search } = useStores();
  const { t } = useTranslation();
  const all = search.isFilterAllResultTypes;
  return (
    <fieldset className={styles.sources}>
      <legend className="visually-hidden">{t('source')}</legend>
      <span className={styles.label} aria-hidden="true">
        <bdi>{t('source')}:</bdi>
      </span>
      <SourceFilterButton title={t('all')} selected={all} onClick={() => search.setResultTypeFilter(null)} />
      {searchResultTypes.map((type) => (
        <SourceFilterButton
          key={type}
          title={translateVariableKey(SearchResultTypeTitles[type])}
          selected={!all && search.filter[type].enabled}
          onClick={() => search.setResultTypeFilter(type)}
        />
      ))}
    </fieldset>
  );
});

interface ButtonProps {
  title: string;
  selected: boolean;
  onClick: () => void;
}
const SourceFilterButton = ({ title, selected, onClick }: ButtonProps) => (
  <button type="button" className={styles.chip} aria-pressed={selected} onClick={onClick}>
    {title}
  </button>
);
