import { ChevronDown } from 'lucide-react';
import { observer } from 'mobx-react-lite';
import { useTranslation } from 'react-i18next';
import { useStores } from '../../core/use-stores';
import { ActionSheetHeader, setNoticesFloor, useCustomSheet } from '../../kit';
import { revisionTimeOf12Hours } from './revision-dates';
import { RevisionPicker } from './revision-picker';
import styles from './select-version-bar.module.css';

/** Names the revision that is shown, and opens the list of all. */
export const SelectVersionBar = observer(() => {
  const { revisionList, uiStore } = useStores();
  const { t } = useTranslation();
  const { showCustomSheet, closeLatest } = useCustomSheet();
  const { result } = uiStore.revisionUI.selectedRevision;
  if (!result) return null;
  const pick = () => showCustomSheet({ content: <VersionPickerSheet close={closeLatest} /> });
  return (
    <button ref={(bar) => setNoticesFloor(bar?.offsetHeight ?? 0)} type="button" className={styles.bar} onClick={pick}>
      <span>
        <bdi>{t('select_version')}:</bdi>
      </span>
      <strong>{revisionList.revisionNames.get(result.id) || revisionTimeOf12Hours(result.date)}</strong>
      <ChevronDown size={20} aria-hidden="true" />
    </button>
  );
});

export const VersionPickerSheet = ({ close }: { close: () => void }) => {
  const { t } = useTranslation();
  return (
    <>
      <ActionSheetHeader title={t('select_version')} />
      <RevisionPicker selectedStyle="checkmark" onChosen={close} />
    </>
  );
};
