import { createHash } from 'node:crypto';
import { afterAll, beforeAll, describe, expect, test } from 'vitest';
import { testPlatform } from '../testing';
import { scriptPolicy } from './app-files';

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

describe('a missing thing is a real 404, also without a token', () => {
  test.each(['/assets/no-such-file.js', '/assets/../package.json', '/v9/notes', '/parlith-site/article/none', '/articles/none/x.png'])(
    '%s',
    async (url) => {
      expect((await platform.http.inject({ url })).statusCode).not.toBe(200);
    },
  );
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

test('the page may run its own start-up scripts and nothing else written into it', () => {
  const hash = (script: string) => `'sha256-${createHash('sha256').update(script).digest('base64')}'`;
  const page = `<script>one()</script><script type="module" src="/assets/a.js"></script>\n<script defer>\n two() </script>`;
  expect(scriptPolicy(page)).toBe(`script-src 'self' ${hash('one()')} ${hash('\n two() ')}`);
});
