// @vitest-environment jsdom
import { afterEach, expect, test, vi } from 'vitest';
import { testRoot } from '../../root/test-root';
import { setCookie } from '../account/cookies';

/** A server that streams texts as they are written, and ends when it is told or when the page goes away. */
function searchServer(type = 'text/event-stream; charset=utf-8', status = 200) {
  const streams: { write: (text: string) => void; end: () => void; request: RequestInit & { headers: Record<string, string> } }[] = [];
  vi.stubGlobal('fetch', async (_: string, request: (typeof streams)[0]['request']) => {
    let stream!: ReadableStreamDefaultController;
    const body = new ReadableStream({
      start: (controller) => {
        stream = controller;
      },
    });
    request.signal?.addEventListener('abort', () => stream.error(new DOMException('aborted', 'AbortError')));
    streams.push({ request, write: (text) => stream.enqueue(new TextEncoder().encode(text)), end: () => stream.close() });
    return new Response(body, { status, headers: { 'Content-Type': type } });
  });
  return streams;
}
const listener = () => {
  const heard: unknown[] = [];
  return {
    heard,
    onOpen: () => heard.push('open'),
    onMessage: ({ data }: { data: string }) => heard.push(data),
    onClose: () => heard.push('close'),
    onError: (error: unknown) => heard.push(error),
  };
};
const turn = () => new Promise((done) => setTimeout(done, 5));
afterEach(() => vi.unstubAllGlobals());

test('events arrive one by one, and a new search does not suffer from the end of the last one', async () => {
  const streams = searchServer();
  const { apiSearch } = testRoot({ userName: 'ann' }).root;
  const [first, second] = [listener(), listener()];
  const done = apiSearch.searchSSE({ body: { query: 'a' }, ...first });
  await turn();
  streams[0].write('data: {"n":1}\n\nda');
  await turn();
  apiSearch.abortSearchSSE();
  const next = apiSearch.searchSSE({ body: { query: 'b' }, ...second });
  await done;
  streams[1].write('data: {"n":2}\n\n');
  streams[1].end();
  await next;
  expect(first.heard).toEqual(['open', '{"n":1}']);
  expect(second.heard).toEqual(['open', '{"n":2}', 'close']);
  expect(streams[1].request).toMatchObject({ method: 'POST', body: '{"query":"b"}', headers: { Authorization: 'Bearer test' } });
});

test.each`
  type                   | status
  ${'application/json'}  | ${200}
  ${'text/event-stream'} | ${503}
`('a reply of $type with status $status is refused', async ({ type, status }) => {
  searchServer(type, status);
  const { heard, ...callbacks } = listener();
  await testRoot({ userName: 'ann' }).root.apiSearch.searchSSE({ body: {}, ...callbacks });
  expect(heard).toEqual([expect.objectContaining({ status })]);
});

test('a search goes on with the session that another window has begun', async () => {
  const answers = { 'Bearer test': 401, 'Bearer new': 204 };
  vi.stubGlobal('fetch', async (_: string, { headers }: { headers: { Authorization: keyof typeof answers } }) => ({
    status: answers[headers.Authorization],
  }));
  const { heard, ...callbacks } = listener();
  const { apiSearch } = testRoot({ userName: 'ann' }).root;
  await apiSearch.searchSSE({ body: {}, ...callbacks });
  setCookie('quenlo_token', 'Bearer new');
  setCookie('quenlo_email', 'ann@example.org');
  await apiSearch.searchSSE({ body: {}, ...callbacks });
  expect(heard).toEqual([{ status: 401 }, { status: 204 }]);
});
