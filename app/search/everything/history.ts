import { isEqual, uniqWith } from 'lodash-es';
import { SEARCH_HISTORY_LIMIT } from '../../core/constants';
import { completeFilter, type SearchFilter } from './kinds';
import { listsAfter, type ResultLists, type SearchRequest, type SearchStreamEvent } from './results';

export interface SearchHistoryEntry extends ResultLists {
  searchedAt: string | number;
  search_id: string | null;
  query_classification: string;
  request: SearchRequest;
  generative?: string;
}

/** One search as the server keeps it. */
export interface KeptSearch {
  created_at: string;
  info: {
    search_id: string;
    query_classification: string;
    request: {
      query: Pick<SearchRequest, 'query' | 'from' | 'size'>;
      generative: boolean;
      filters?: Partial<SearchFilter>;
    };
    generative?: { generative?: string };
    retrieval?: SearchStreamEvent;
    extractive?: SearchStreamEvent;
  };
}

export function historyEntry({ created_at, info }: KeptSearch, userName: string): SearchHistoryEntry {
  const { query, generative, filters } = info.request;
  const events = [info.retrieval, info.extractive].filter((event) => event !== undefined);
  return {
    searchedAt: created_at,
    search_id: info.search_id,
    query_classification: info.query_classification,
    request: { ...query, generative, filters: completeFilter(filters) },
    generative: info.generative?.generative,
    ...events.reduce<ResultLists>((lists, event) => listsAfter(lists, event, userName), {}),
  };
}

type Asked = Pick<SearchRequest, 'query' | 'filters'>;
export const isSameSearch = (a: Asked, b: Asked) => a.query === b.query && isEqual(a.filters, b.filters);

/** What the search box offers: each old search once, but not the one that shows. */
export const offeredSearches = (history: SearchHistoryEntry[], shown: Asked): SearchHistoryEntry[] =>
  uniqWith(history, (a, b) => isSameSearch(a.request, b.request))
    .filter(({ request }) => request.query && !isSameSearch(request, shown))
    .slice(0, SEARCH_HISTORY_LIMIT);
