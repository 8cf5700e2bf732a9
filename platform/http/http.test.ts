import { afterAll, beforeAll, expect, test } from 'vitest';
import { testPlatform } from '../testing';

let platform: Awaited<ReturnType<typeof testPlatform>>;
beforeAll(async () => {
  platform = await testPlatform();
});
afterAll(() => platform.close());

test.each`
  host                | location
  ${'127.0.0.1:4100'} | ${'http://localhost:4100/ann/notes?a=b'}
  ${'[::1]:4100'}     | ${'http://localhost:4100/ann/notes?a=b'}
  ${'evil.example'}   | ${'http://localhost/ann/notes?a=b'}
`('$host is sent on to localhost', async ({ host, location }) => {
  const reply = await platform.http.inject({ url: '/ann/notes?a=b', headers: { host } });
  expect([reply.statusCode, reply.headers.location]).toEqual([307, location]);
});

test('an unreadable body is refused, not a fault of the server', async () => {
  const reply = await platform.http.inject({
    method: 'POST',
    url: '/v1/user/login',
    payload: '{',
    headers: { 'content-type': 'application/json' },
  });
  expect([reply.statusCode, reply.json().errors[0].id]).toEqual([400, 'invalid_json']);
});
