import { listsAfter, type ResultLists, type SearchRequest, type SearchStreamEvent } from './results';

export enum SearchStatus {
  IDLE,
  REQUESTING,
  SEARCHING,
  FETCHED,
  COMPLETED,
  ERROR,
}

export interface ResultSet extends ResultLists {
  request: SearchRequest;
  /** In milliseconds. */
  searchedAt: number;
  search_id: string | null;
  /** The answer in words, as far as it has come. */
  generative?: string;
}

/** How far a search is. */
export interface SearchState {
  status: SearchStatus;
  results: ResultSet | null;
  /** The status of a refused reply; 0 when there was none. */
  error: number;
}

const { IDLE, REQUESTING, SEARCHING, FETCHED, COMPLETED, ERROR } = SearchStatus;

export const idle: SearchState = { status: IDLE, results: null, error: 0 };

export const started = (state: SearchState, request: SearchRequest, now: number): SearchState => ({
  ...state,
  status: REQUESTING,
  results: { request, searchedAt: now, search_id: null },
});
export const opened = (state: SearchState): SearchState => ({ ...state, status: SEARCHING });
export const closed = (state: SearchState): SearchState =>
  state.status === SEARCHING || state.status === FETCHED ? { ...state, status: COMPLETED } : state;
export const failed = (state: SearchState, error: number): SearchState => ({ ...state, status: ERROR, error });

export function readEvent(data: string): SearchStreamEvent {
  const event: unknown = JSON.parse(data);
  if (!event || typeof event !== 'object' || Array.isArray(event)) throw new Error('Invalid search response');
  return event;
}

/** Hits open a fresh set of results; everything else only adds to the set of its own search. */
export function received(state: SearchState, event: SearchStreamEvent, userName: string): SearchState {
  const { status, results } = state;
  if (!results || status === IDLE || status === REQUESTING || status === ERROR) return state;
  const hasHits = event.model === 'retrieval';
  if (!hasHits && (status === SEARCHING || event.search_id !== results.search_id)) return state;
  if (hasHits && !event.search_id) throw new Error('Missing search_id field in the Search SSE response message');

  const { request, searchedAt } = results;
  const before = hasHits ? { request, searchedAt, search_id: event.search_id ?? null, generative: '' } : results;
  const generative = (before.generative ?? '') + (event.generative ?? '');
  return { status: FETCHED, error: hasHits ? 0 : state.error, results: { ...before, ...listsAfter(before, event, userName), generative } };
}
