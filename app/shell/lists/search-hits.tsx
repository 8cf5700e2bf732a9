import { ChevronsDownUp, ChevronsUpDown } from 'lucide-react';
import { observer } from 'mobx-react-lite';
import { useTranslation } from 'react-i18next';
import { parsePdfSearchParams } from '../../core/router/pdf-hit-address';
import { useAddress } from '../../core/router/router';
import { useStores } from '../../core/use-stores';
import { parseNoteSearchParams } from '../../editor/store/search-hit';
import { IconButton, NoteIcon, PdfIcon } from '../../kit';
import { FileKindIcon } from '../items/file-kind-icon';
import styles from './search-hits.module.css';
import { SearchResultGroups } from './search-result-groups';

/** The places in notes that the NOTES tab's search has found. */
export const NoteSearchResults = observer(() => {
  const { notes, notesSearch, uiStore } = useStores();
  const { itemKey } = parseNoteSearchParams(useAddress().search);
  const groups = notesSearch.resultsGroupByFilename.map(({ uuid, filename, results }) => {
    const note = notes.findNoteByUuid(uuid);
    return { key: uuid, name: filename, icon: note ? <FileKindIcon item={note} /> : <NoteIcon />, results };
  });
  return (
    <SearchResultGroups
      data={groups}
      activeKey={notesSearch.activeUUIDs}
      onActiveKeyChange={notesSearch.setActiveUUIDs}
      activeItemKey={itemKey}
      onActiveItemChange={uiStore.onMenuNoteSearchResultClicked}
      highlightString={notesSearch.query}
    />
  );
});

/** The lines of PDFs that the PDFS tab's search has found. */
export const PdfSearchResults = observer(() => {
  const { pdfsSearch, uiStore } = useStores();
  const { itemKey } = parsePdfSearchParams(useAddress().search);
  const groups = pdfsSearch.resultsGroupByFilename.map(({ pdf_uuid, pdf_filename, results }) => ({
    key: pdf_uuid,
    name: pdf_filename,
    icon: <PdfIcon />,
    results,
  }));
  return (
    <SearchResultGroups
      data={groups}
      activeKey={pdfsSearch.activeUUIDs}
      onActiveKeyChange={pdfsSearch.setActiveUUIDs}
      activeItemKey={itemKey}
      onActiveItemChange={uiStore.onMenuPdfSearchResultClicked}
      highlightString={pdfsSearch.query}
    />
  );
});

interface StatusProps {
  search: { statusText: string; resultFilesCount: number; activeUUIDs: string[] };
  onToggle: () => void;
}
/** How many places were found, and the way to see only their files. */
export const SearchStatus = observer(({ search, onToggle }: StatusProps) => {
  const { t } = useTranslation();
  const isOpen = search.activeUUIDs.length > 0;
  return (
    <div className={styles.status}>
      <span role="status">{search.statusText}</span>
      {search.resultFilesCount > 0 && (
        <IconButton
          icon={isOpen ? <ChevronsDownUp size={16} /> : <ChevronsUpDown size={16} />}
          size="small"
          label={t(isOpen ? 'collapse_all' : 'expand_all')}
          onClick={onToggle}
        />
      )}
    </div>
  );
});
