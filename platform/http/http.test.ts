import { rmSync, writeFileSync } from 'node:fs';
import { createConnection } from 'node:net';
import { join } from 'node:path';
import { expect, vi } from 'vitest';
import { test } from '../testing';

test.for`
  host                | location
  ${'127.0.0.1:4100'} | ${'http://localhost:4100/ann/notes?a=b'}
  ${'[::1]:4100'}     | ${'http://localhost:4100/ann/notes?a=b'}
`('$host is sent on to localhost', async ({ host, location }, { platform }) => {
  const reply = await platform.http.inject({ url: '/ann/notes?a=b', headers: { host } });
  expect([reply.statusCode, reply.headers.location]).toEqual([307, location]);
});

test.for`
  headers                                                                                          | origin
  ${{ host: '192.168.1.7:4100' }}                                                                  | ${'http://192.168.1.7:4100'}
  ${{ host: 'notes.example' }}                                                                     | ${'http://notes.example'}
  ${{ host: 'localhost:4100', 'x-forwarded-host': 'notes.example', 'x-forwarded-proto': 'https' }} | ${'https://notes.example'}
`('a person signs in under the name by which the page was opened, $origin', async ({ headers, origin }, { platform, ann }) => {
  const reply = await platform.http.inject({
    method: 'POST',
    url: `/id/login?return_to=${encodeURIComponent(`${origin}/ann/notes`)}`,
    payload: `email=${ann.name}@example.org&password=${ann.name}-secret`,
    headers: { ...headers, origin, 'content-type': 'application/x-www-form-urlencoded' },
  });
  expect([reply.statusCode, reply.headers.location]).toEqual([303, `${origin}/ann/notes`]);
  expect(String(reply.headers['set-cookie']).includes('Secure')).toBe(origin.startsWith('https'));
});

test.for`
  holds                     | content                                   | status
  ${'a text full of signs'} | ${JSON.stringify('\\,[{"\n'.repeat(2e5))} | ${200}
  ${'millions of lists'}    | ${`[${'[],'.repeat(3e6)}0]`}              | ${400}
  ${'them behind a sign'}   | ${`["\\\\",${'[],'.repeat(3e6)}0]`}       | ${400}
  ${'an endless text'}      | ${`"${'[],'.repeat(1e6)}`}                | ${400}
`('a large body that holds $holds is answered with $status', async ({ content, status }, { platform, ann }) => {
  const reply = await platform.http.inject({
    method: 'POST',
    url: '/v2/notes',
    payload: `{"title":"A","slug":"a","content":${content}}`,
    headers: { 'content-type': 'application/json', authorization: ann.token },
  });
  expect(reply.statusCode).toBe(status);
  if (status === 200) expect(reply.json().content).toBe(JSON.parse(content));
});

test('an unreadable body is refused, not a fault of the server', async ({ platform }) => {
  const reply = await platform.http.inject({
    method: 'POST',
    url: '/v1/user/login',
    payload: '{',
    headers: { 'content-type': 'application/json' },
  });
  expect([reply.statusCode, reply.json().errors[0].id]).toEqual([400, 'invalid_json']);
});

test('a form whose file can’t be kept is answered at once, and so is the next request on its connection', async ({ platform, ann }) => {
  vi.spyOn(console, 'error').mockReturnValueOnce();
  const folder = join(platform.folder, 'feedback');
  writeFileSync(folder, 'In place of a folder, as if the disk were full.');
  const { port } = new URL(await platform.http.listen({ port: 0, host: 'localhost' }));
  const form = `--x\r\nContent-Disposition: form-data; name="a"; filename="a"\r\n\r\n${'a'.repeat(300_000)}\r\n--x--\r\n`;
  const common = `Host: localhost\r\nAuthorization: ${ann.token}\r\n`;
  const socket = createConnection({ port: Number(port), host: 'localhost' });
  let answers = '';
  socket.on('data', (piece) => {
    answers += piece;
  });
  socket.write(`POST /v1/user/feedback HTTP/1.1\r\n${common}Content-Type: multipart/form-data; boundary=x\r\n`);
  socket.write(`Content-Length: ${form.length}\r\n\r\n${form}GET /v1/health HTTP/1.1\r\n${common}\r\n`);
  await vi.waitFor(() => expect(answers.match(/(?<=HTTP\/1.1 )\d+/g)).toEqual(['500', '200']));
  socket.destroy();
  rmSync(folder);
});
