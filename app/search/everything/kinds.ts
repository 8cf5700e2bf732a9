export enum SearchResultType {
  notes = 'notes',
  pdfs = 'pdfs',
  kivos = 'kivos',
}
/** The order in which the kinds always stand. */
export const searchResultTypes = [SearchResultType.notes, SearchResultType.pdfs, SearchResultType.kivos] as const;

export const SearchResultTypeTitles: Record<SearchResultType, string> = { notes: 'Notes', pdfs: 'PDFs', kivos: 'Kivos' };

/** The kinds of files that are searched. */
export type SearchFilter = Record<SearchResultType, { enabled: boolean }>;

export const filterWith = (isEnabled: (type: SearchResultType) => boolean) =>
  Object.fromEntries(searchResultTypes.map((type) => [type, { enabled: isEnabled(type) }])) as SearchFilter;

/** What an older version has stored, or a server has kept, may lack a kind: then it is searched. */
export const completeFilter = (stored: Partial<SearchFilter> = {}) => filterWith((type) => stored[type]?.enabled !== false);

export const enabledTypes = (filter: SearchFilter) => searchResultTypes.filter((type) => filter[type].enabled);
