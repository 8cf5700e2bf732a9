// @vitest-environment jsdom
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { SearchStream } from '../core/http/search-api';
import { refusal, testRoot } from '../root/test-root';
import { filterWith, SearchResultType } from './everything/kinds';
import type { SearchRequest } from './everything/results';

/** Stands in for the thread that corrects spelling: it says nothing until it is told to. */
const corrections: ((correction: string) => void)[] = [];
class FakeWorker {
  onmessage?: (event: { data: string }) => void;
  postMessage(): void {
    corrections.push((data) => this.onmessage?.({ data }));
  }
}

beforeEach(() => {
  vi.useFakeTimers();
  vi.stubGlobal('Worker', FakeWorker);
  corrections.length = 0;
  localStorage.clear();
  history.replaceState({}, '', '/home');
});
afterEach(() => vi.useRealTimers());

function home() {
  const { root, server } = testRoot({ userName: 'ann' });
  const streams: SearchStream[] = [];
  root.apiSearch.searchSSE = async (stream) => void streams.push(stream);
  /** What was asked for: each query with the kinds of files that were searched. */
  const asked = () =>
    streams.map(({ body }) => {
      const { query, filters } = body as SearchRequest;
      return `${query} in ${Object.entries(filters).flatMap(([type, { enabled }]) => (enabled ? type : []))}`;
    });
  const answer = (stream = streams.at(-1)) => {
    stream?.onOpen?.();
    stream?.onMessage({ data: JSON.stringify({ model: 'retrieval', search_id: 's', notes: [] }), id: undefined, event: undefined });
    stream?.onClose?.();
  };
  return { root, server, search: root.search, asked, answer };
}

test('a search moves the address, and the page that follows it asks for nothing more', () => {
  const { search, asked, answer } = home();
  search.doSearch({ q: ' heat ' });
  expect(location.pathname + location.search).toBe('/home?q=heat');
  search.doSearch({ q: 'heat' }, false);
  vi.advanceTimersByTime(1000);
  answer();
  search.doSearch({ q: 'heat' }, false);
  expect(asked()).toEqual(['heat in notes,pdfs,kivos']);
  vi.advanceTimersByTime(301_000);
  search.doSearch({ q: 'heat' }, false);
  expect(asked()).toHaveLength(2);
});

test('the results follow a source that is chosen right after the search', () => {
  const { search, asked } = home();
  search.doSearch({ q: 'heat' });
  vi.advanceTimersByTime(100);
  search.setResultTypeFilter(SearchResultType.pdfs);
  vi.advanceTimersByTime(1000);
  expect(asked()).toEqual(['heat in notes,pdfs,kivos', 'heat in pdfs']);
  expect(home().search.filter).toEqual(filterWith((type) => type === 'pdfs'));
});

test('an empty address adds no entry to the way back', () => {
  const { search } = home();
  const before = history.length;
  search.doSearch({ q: '' }, false);
  expect([history.length, location.search]).toEqual([before, '']);
});

test('only the correction of the query that shows is offered', async () => {
  const { search } = home();
  search.doSearch({ q: 'integrel' });
  vi.advanceTimersByTime(400);
  search.doSearch({ q: 'theorm' });
  for (const [index, correction] of ['integral', 'theorem'].entries()) corrections[index](correction);
  await vi.advanceTimersByTimeAsync(400);
  expect(search.suggestedQuery).toBe('theorem');
  search.useSuggestedQuery();
  expect([search.query, search.suggestedQuery, location.search]).toEqual(['theorem', '', '?q=theorem&autocorrect=no']);
});

test('a search that could not be forgotten comes back, and the user is told', async () => {
  const { root, server, search } = home();
  const kept = { query: { query: 'heat', from: null, size: null }, generative: false };
  const searches = ['1', '2'].map((search_id) => ({ created_at: '', info: { search_id, query_classification: 'local', request: kept } }));
  server.on('GET /v4/search', { searches }).on('DELETE /v4/search', refusal(400, 'missing_query'));
  await search.fetchHistory();
  expect(search.autoCompleteSource).toHaveLength(1);
  const done = search.deleteHistoryRecord(search.autoCompleteSource[0]);
  expect(search.history).toEqual([]);
  await done;
  expect(server.sent('DELETE /v4/search').map(({ path }) => path)).toEqual(['/v4/search?search_ids=1&search_ids=2']);
  expect([search.history.length, root.errors.notificationData.length]).toEqual([2, 1]);
});

test('an ended session leads to the sign-in, and back to the search', () => {
  const { root, search } = home();
  const signIn = vi.spyOn(root.auth, 'loginAccount').mockResolvedValue();
  search.doSearch({ q: 'heat' });
  search.onSSEError({ status: 503 });
  expect(signIn).not.toHaveBeenCalled();
  search.onSSEError({ status: 401 });
  expect(signIn).toHaveBeenCalledWith(true);
});
