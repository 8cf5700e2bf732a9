// @vitest-environment jsdom
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { refusal, testRoot } from '../../root/test-root';
import { DocumentSearchStatus } from './document-search';

beforeEach(() => {
  vi.useFakeTimers();
  history.replaceState({}, '', '/');
});
afterEach(() => vi.useRealTimers());

const hit = (uuid: string, start: number, title = uuid.toUpperCase()) => ({
  uuid,
  title,
  exact_offset: { start, end: start + 3 },
  match: `a ${start}`,
});
const notes = (hits: unknown) => {
  const { root, server } = testRoot({ userName: 'ann' });
  server.on('POST /v1/search/notes', hits);
  return { root, search: root.notesSearch, sent: () => server.sent('POST /v1/search/notes').map(({ body }) => body) };
};

test('hits are grouped by file in the order in which they come', async () => {
  const { search } = notes({ hits: [hit('a', 1), hit('b', 5, ''), hit('a', 9)] });
  search.search('sum');
  await vi.runAllTimersAsync();
  expect(search.resultsGroupByFilename.map(({ filename, results }) => [filename, ...results.map(({ hash }) => hash)])).toEqual([
    ['A', 'a-1-4', 'a-9-12'],
    ['b', 'b-5-8'],
  ]);
  expect([search.activeUUIDs, search.resultMatchesCount, search.resultFilesCount]).toEqual([['a', 'b'], 3, 2]);
  search.collapseOrExpand();
  expect(search.activeUUIDs).toEqual([]);
  search.collapseOrExpand();
  expect(search.activeUUIDs).toEqual(['a', 'b']);
});

test('each hit of a list can be chosen, also when several lie at one place', async () => {
  const { root, server } = testRoot({ userName: 'ann' });
  const region = { top_left_x: 1, top_left_y: 2, width: 3, height: 4 };
  const lines = [5, 5, 6, 5].map((line) => ({ pdf_uuid: 'p', page: 1, line, region, text: 'sum, sum and sum' }));
  server.on('POST /v1/search/pdfs', { hits: lines });
  root.pdfsSearch.search('sum');
  await vi.runAllTimersAsync();
  expect(root.pdfsSearch.results.map(({ hash }) => hash)).toEqual(['p-1-5-1-2-3-4', 'p-1-5-1-2-3-4-2', 'p-1-6-1-2-3-4', 'p-1-5-1-2-3-4-3']);
});

test('fast typing sends the first text and the last, and a late answer to the first changes nothing', async () => {
  const answers: Record<string, number> = { le: 2000, lemma: 100 };
  const { search, sent } = notes(async ({ body: { query } }: { body: { query: string } }) => {
    await new Promise((done) => setTimeout(done, answers[query]));
    return { hits: [hit(query, 0)] };
  });
  for (const text of ['le', 'lem', 'lemm', 'lemma']) search.search(text);
  await vi.runAllTimersAsync();
  expect(sent()).toEqual(['le', 'lemma'].map((query) => ({ query, size: null, from: null })));
  expect([search.resultsFilesUUID, search.status]).toEqual([['lemma'], DocumentSearchStatus.DONE]);
});

test('a cleared search stays cleared, whatever is still on its way', async () => {
  const { search } = notes({ hits: [hit('a', 1)] });
  search.search('sum');
  search.clear();
  await vi.runAllTimersAsync();
  expect([search.results, search.status, search.hasQuery]).toEqual([[], DocumentSearchStatus.IDLE, false]);
});

test('a failed search keeps the counts of the last one', async () => {
  let answer: unknown = { hits: [hit('a', 1)] };
  const { search } = notes(() => answer);
  search.search('sum');
  await vi.runAllTimersAsync();
  answer = refusal(400);
  search.search('sums');
  await vi.runAllTimersAsync();
  expect([search.status, search.resultMatchesCount]).toEqual([DocumentSearchStatus.ERROR, 1]);
});

test('the search box takes over the text of the address, and of the other lists', async () => {
  history.replaceState({}, '', '/ann/notes/a/edit?notes_query=a+%26+b');
  const { root, search, sent } = notes({ hits: [] });
  search.syncQuery();
  await vi.runAllTimersAsync();
  root.pdfsSearch.setQuery('lemma');
  search.syncQuery();
  await vi.runAllTimersAsync();
  expect(sent()).toMatchObject([{ query: 'a & b' }, { query: 'lemma', from: 0 }]);
});
