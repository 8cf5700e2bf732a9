import { expect, test } from 'vitest';
import { filterWith } from './kinds';
import { rankedMatches, type SearchStreamEvent } from './results';
import { closed, failed, idle, opened, received, type SearchState, SearchStatus, started } from './stream';

const request = { query: 'heat', size: null, from: null, generative: false, filters: filterWith(() => true) };
const note = (document_id: string, score?: number, offsets = [{ start: 1, end: 5 }]) => ({
  document_id,
  score,
  note_info: { note_uuid: document_id, filename: 'Heat' },
  note_offsets: offsets,
  content: 'heat',
});
const pdf = (document_id: string, score: number) => ({
  document_id,
  score,
  pdf_info: { pdf_uuid: document_id, page: 2, page_width: 800, page_height: 1000, filename: 'Plates.PDF' },
  region: { top_left_x: 10, top_left_y: 250, width: 100, height: 20 },
});

const hits: SearchStreamEvent = { model: 'retrieval', search_id: 's', notes: [note('n')], generative: 'A' };
const running = opened(started(idle, request, 5));
const states: Record<string, SearchState> = {
  idle,
  requesting: started(idle, request, 5),
  searching: running,
  fetched: received(running, hits, 'ann'),
  completed: closed(received(running, hits, 'ann')),
  refused: failed(running, 429),
};

// What a message does, by how far the search is: the new status, and the answer in words so far.
test.each`
  state           | message                                                  | status          | words
  ${'idle'}       | ${hits}                                                  | ${'IDLE'}       | ${undefined}
  ${'requesting'} | ${hits}                                                  | ${'REQUESTING'} | ${undefined}
  ${'refused'}    | ${hits}                                                  | ${'ERROR'}      | ${undefined}
  ${'searching'}  | ${{ model: 'extractive', search_id: 's' }}               | ${'SEARCHING'}  | ${undefined}
  ${'searching'}  | ${hits}                                                  | ${'FETCHED'}    | ${'A'}
  ${'completed'}  | ${{ ...hits, search_id: 't' }}                           | ${'FETCHED'}    | ${'A'}
  ${'fetched'}    | ${{ model: 'words', search_id: 's', generative: 'B' }}   | ${'FETCHED'}    | ${'AB'}
  ${'completed'}  | ${{ model: 'words', search_id: 's', generative: 'B' }}   | ${'FETCHED'}    | ${'AB'}
  ${'completed'}  | ${{ model: 'words', search_id: 'old', generative: 'B' }} | ${'COMPLETED'}  | ${'A'}
`('$state: $message.model of $message.search_id', ({ state, message, status, words }) => {
  const after = received(states[state], message, 'ann');
  expect([SearchStatus[after.status], after.results?.generative]).toEqual([status, words]);
});

test('only a search that was running ends as completed', () => {
  const ends = Object.entries(states).map(([name, state]) => [name, SearchStatus[closed(state).status]]);
  expect(Object.fromEntries(ends)).toEqual({
    idle: 'IDLE',
    requesting: 'REQUESTING',
    searching: 'COMPLETED',
    fetched: 'COMPLETED',
    completed: 'COMPLETED',
    refused: 'ERROR',
  });
});

test('hits without the id of their search are refused', () => {
  expect(() => received(states.fetched, { model: 'retrieval' }, 'ann')).toThrow('Missing search_id');
});

test('the matches of all kinds stand in one list, the best first, each with its address', () => {
  const places = [
    { start: 1, end: 5 },
    { start: 9, end: 13 },
  ];
  const found = { ...hits, notes: [note('n', 0.5, places), note('none', undefined, [])], pdfs: [pdf('p', 0.7), pdf('q', 0.5)] };
  const { results } = received(running, found, 'ann');
  expect(rankedMatches(results ?? {}).map((item) => ('url' in item ? [item.filename + item.extension, item.url] : item))).toEqual([
    ['Plates.pdf', '/ann/pdfs/p/view?from_home=1&page=2&rh=20&rw=100&rtlx=10&rtly=250&sp=25&ph=1000&pw=800'],
    ['Heat.note', '/ann/notes/n/edit?from_home=1&exact_offset_start=1&exact_offset_end=5'],
    ['Heat.note', '/ann/notes/n/edit?from_home=1&exact_offset_start=9&exact_offset_end=13'],
    ['Plates.pdf', '/ann/pdfs/q/view?from_home=1&page=2&rh=20&rw=100&rtlx=10&rtly=250&sp=25&ph=1000&pw=800'],
    ['Heat.note', '/ann/notes/none/edit?from_home=1'],
  ]);
});

test('later messages add to the hits that are there', () => {
  const more = {
    model: 'extractive',
    search_id: 's',
    notes: [{ ...note('n'), content: null as unknown as string, matches: { content: [{ start: 0, end: 4 }] } }, { ...note('unknown') }],
  };
  const { results } = received(states.fetched, more, 'ann');
  expect(results?.notes).toMatchObject([{ document_id: 'n', content: 'heat', matches: { content: [{ start: 0, end: 4 }] } }]);
});
